/*
 * Collects the times, the place and the kind of insolation, has insola() compute the series in a
 * task and lists it in a table. execute() asks for the orbital file while no name is known, and
 * has to run before compute(), which relies on that name. The first computation reads and parses
 * the file; once its table has arrived in orbit, later ones reuse it. Input is checked before the
 * task starts, and a Refusal ends compute() on the spot.
 */
#include "timeseries/insolation/insolationform.h"

#include "dialogs/dialogs.h"

#include <QFile>
#include <QListWidget>

namespace timeseries {

namespace {

// December comes first so that month i + 1 begins on the 21st of monthNames[i]. Month 4 thus
// begins in March, at the vernal equinox, from which wmcal() counts.
const QStringList monthNames{"December", "January", "February", "March",     "April",   "May",
                             "June",     "July",    "August",   "September", "October", "November"};

QByteArray contentsOf(const QString &path) {
    QFile file(path);
    // An empty path is refused in the same words as a file that can't be opened.
    if (path.isEmpty() || !file.open(QIODevice::ReadOnly)) throw Refusal{"La04 orbital file not found"};
    return file.readAll();
}

} // namespace

TinsolationForm::TinsolationForm() : AnalysisWindow("Insolation") {
    addPage("Control");
    using enum InsolationKind;
    outputRadios = radios<InsolationKind>("Output", {{"Daily insolation/true longitude", TrueLongitude},
                                                     {"Daily insolation/mean longitude", MeanLongitude},
                                                     {"Insolation in a given month", Month},
                                                     {"Mean annual insolation", Annual}})
                       .initially(Month);
    const auto field = [this](const QString &label, double value, const QString &name) {
        return number(label, value).complaint("Invalid numerical value for " + name);
    };
    startEdit = field("Start time (myr):", -2, "start time");
    endEdit = field("End time (myr):", 0, "end time");
    stepEdit = field("Step size (years):", 1000, "step size");
    latEdit = field("Earth latitude (degrees):", 0, "latitude").range(-90, 90);
    longEdit =
        field("True longitude (degrees):", 0, "longitude").enabledWhen(outputRadios->is(TrueLongitude));
    // Both longitude fields can share a name in their complaints, since at most one is enabled and
    // read.
    meanlongEdit =
        field("Mean longitude (degrees):", 0, "longitude").enabledWhen(outputRadios->is(MeanLongitude));
    button("Compute", recomputes());
    statusLabel = value({});
    addDates();
    grid = addNumbersTab(*this, "Output");
    resize(640, 620);
}

void TinsolationForm::addDates() {
    Items<int> months;
    auto *longitudes = new QListWidget;
    for (int i = 0; i < 12; ++i) {
        months.emplace_back(QString("21. %1 - 20. %2").arg(monthNames[i], monthNames[(i + 1) % 12]), i + 1);
        // Longitude 0 is the vernal equinox, hence the shift by 3: i = 0 gives March, i = 3 gives
        // 90 degrees and June, and i = 9 wraps round to 270 degrees and December.
        longitudes->addItem(QString("%1:").arg(30 * i).leftJustified(5) + "21. " + monthNames[(i + 3) % 12]);
    }
    // The list is only there to be read; the longitude itself is typed into meanlongEdit.
    longitudes->setSelectionMode(QAbstractItemView::NoSelection);
    monthRadios = radios("Approximate dates", months).enabledWhen(outputRadios->is(InsolationKind::Month));
    addView(monthRadios);
    option(addView(longitudes)).enabledWhen(outputRadios->is(InsolationKind::MeanLongitude));
}

void TinsolationForm::execute() {
    if (!insolationfilename) {
        dialogs().warning("Please open the orbital parameters file (see DARV manual)");
        insolationfilename = dialogs().openFile("Open orbital parameters file", {}, {"All files (*)"});
    }
    startEdit->setValue(-2);
    present();
}

// Leaves latitude, longitude and month at their defaults, for readPlace() to fill in.
InsolationOptions TinsolationForm::typedTimes() const {
    InsolationOptions options{.kind = outputRadios->value(), .step = stepEdit->value()};
    // insola() divides by the step, so 0 must not get through.
    if (options.step < 1) throw Refusal{"Step size must be greater than 1 year"};
    options.start = startEdit->value();
    options.end = endEdit->value();
    // The times may be typed in either order, so the older one is tested against -250 and the
    // younger one against 0.
    if (std::min(options.start, options.end) < -250) throw Refusal{"Oldest possible age is -250 myr"};
    if (std::max(options.start, options.end) > 0)
        throw Refusal{"Future not implemented in DARV (use negative time values)"};
    return options;
}

// Takes over only the place that the chosen output uses; the annual mean needs no latitude. The
// month is always copied, but insolationOf() looks at it only for InsolationKind::Month.
void TinsolationForm::readPlace(InsolationOptions &options) const {
    if (options.kind != InsolationKind::Annual) options.latitude = latEdit->value();
    if (options.kind == InsolationKind::TrueLongitude) options.longitude = longEdit->value();
    if (options.kind == InsolationKind::MeanLongitude) options.longitude = meanlongEdit->value();
    options.month = monthRadios->value();
}

void TinsolationForm::compute() {
    statusLabel->setText("Done"); // also after a refusal or a failure
    InsolationOptions options = typedTimes();
    // Follows typedTimes(), so that refused times cost no reading of the file.
    const QByteArray text = orbit ? QByteArray() : contentsOf(*insolationfilename);
    readPlace(options);
    // The lambda holds text itself because the string_view given to OrbitTable points into it. The
    // finished table keeps only numbers and no longer needs the text.
    start(
        [options, text, known = orbit](num::Task &task) {
            // An invalid file marks the task as failed in the constructor, and insola() then
            // returns an empty series.
            const auto table =
                known ? known
                      : std::make_shared<const OrbitTable>(std::string_view(text.data(), text.size()), task);
            return std::pair{table, insola(*table, options, task)};
        },
        [this](auto result) {
            orbit = result.first;
            showColumns(grid, {{"kyr", std::move(result.second.kyr), allDigits},
                               {"W/m2", std::move(result.second.w), seriesDigits}});
        });
    showMeanwhile(statusLabel, orbit ? "Computing" : "Reading file");
}

} // namespace timeseries
