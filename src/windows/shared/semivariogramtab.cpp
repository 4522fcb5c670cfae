#include "windows/shared/semivariogramtab.h"

#include "dialogs/dialogs.h"
#include "graphics/charts/charts.h"
#include "graphics/functioncurves.h"
#include "graphics/viewport.h"
#include "windows/appearance.h"

#include <QLabel>

using namespace std::chrono_literals;

namespace {

constexpr int defaultBins = 10, mostBins = 1000, curveSegments = 100;

} // namespace

void SemivariogramTab::addTo(AnalysisWindow &window, const std::function<bool()> &isInput) {
    using enum num::VariogramShape;
    window.addPage("Semivariogram");
    graph = window.addGraph();
    graph->graph().xlabeltext = "Distance";

    const Effect redraw{[this] { semiplot(); }};
    modelCombo = window.choice<num::VariogramShape>(
        "Model:",
        {{"Spherical", Spherical}, {"Exponential", Exponential}, {"Gaussian", Gaussian}, {"Cubic", Cubic}},
        {redraw.action, false, isInput});
    nuggetEdit = addParameter(window, "Nugget:", current.nugget, isInput);
    rangeEdit = addParameter(window, "Range:", current.range, isInput);
    rangeEdit->setRange(std::numeric_limits<double>::min(), std::numeric_limits<double>::max());
    scaleEdit = addParameter(window, "Scale:", current.scale, isInput);
    window.button("Optimize", {[this] { optimize(); }});
    errorLabel = window.value("SSerror:");
    binsEdit = window.count("Bins:", defaultBins, {[this] { changeBins(); }}).range(1, mostBins);
    countRadios = window.radios<bool>("Plot", {{"Semivariogram", false}, {"Distance counts", true}}, redraw);
    QObject::connect(&lookTimer, &QTimer::timeout, &window, [this] {
        if (running && running->classes.wait_for(0s) == std::future_status::ready)
            guarded([this] { finishSearch(); });
    });
}

// The curve follows every key. A text that can't be used gives way to the value in force when the edit ends.
NumberField *SemivariogramTab::addParameter(AnalysisWindow &window, const QString &label, double &parameter,
                                            const std::function<bool()> &isInput) {
    auto *field = new NumberField;
    field->setMaximumWidth(scaled(100, field->font()));
    const auto follow = [this, field, &parameter] {
        parameter = field->typed().value_or(parameter);
        guessed = false;
        semiplot();
    };
    const Effect effect{follow, false, isInput};
    window.placeOption(label, field, effect);
    QObject::connect(field, &QLineEdit::textEdited, &window, [follow] { guarded(follow); });
    QObject::connect(field, &QLineEdit::editingFinished, &window, [&window, effect, field, &parameter] {
        if (!field->isModified()) return;
        field->setModified(false);
        const bool unreadable = !readNumber(field->text().trimmed());
        if (!field->typed()) field->setValue(parameter, 6);
        window.act(field, effect);
        if (unreadable) dialogs().error("Invalid numerical value");
    });
    return field;
}

void SemivariogramTab::setSource(Source findClasses) {
    stopSearch();
    source = std::move(findClasses);
    guessed = true;
    numbins = defaultBins;
    binsEdit->setValue(numbins);
    for (NumberField *field : {nuggetEdit, rangeEdit, scaleEdit}) field->clear();
    search([this] {
        current = num::startingModel(bins, modelCombo->value());
        showModel(5);
    });
}

void SemivariogramTab::search(std::function<void()> show) {
    stopSearch();
    running = std::make_unique<Search>();
    running->show = std::move(show);
    running->classes = std::async(std::launch::async | std::launch::deferred, std::cref(source), numbins,
                                  std::ref<num::Context>(running->task));
    constexpr auto hardlyNoticed = 500ms; // enough for 10,000 points
    if (running->classes.wait_for(hardlyNoticed) != std::future_status::timeout) return finishSearch();
    graph->clear();
    errorLabel->clear();
    lookTimer.start(10ms);
}

void SemivariogramTab::stopSearch() {
    lookTimer.stop();
    if (running) running->task.askToStop();
    running.reset(); // waits for its end
}

void SemivariogramTab::finishSearch() {
    lookTimer.stop();
    const auto ended = std::move(running);
    bins = {}; // if it failed
    bins = ended->classes.get();
    ended->show();
}

const num::VariogramModel &SemivariogramTab::model() {
    if (running) finishSearch();
    return current;
}

void SemivariogramTab::showModel(int digits) {
    modelCombo->setValue(current.shape);
    nuggetEdit->setValue(current.nugget, digits);
    rangeEdit->setValue(current.range, digits);
    scaleEdit->setValue(current.scale, digits);
    semiplot();
}

void SemivariogramTab::changeBins() {
    numbins = binsEdit->typed().value_or(numbins);
    binsEdit->setValue(numbins);
    if (source) search(running ? running->show : [this] { semiplot(); });
}

void SemivariogramTab::optimize() {
    if (running) throw Refusal{"The semivariogram is not ready yet"};
    num::Context context;
    const auto best = num::optimalModel(bins, context);
    if (!best) throw Refusal{QString::fromStdString(context.message())};
    current = *best;
    guessed = false;
    showModel(6);
}

void SemivariogramTab::semiplot() {
    if (running) return; // until there are classes
    current.shape = modelCombo->value();
    errorLabel->setText(resultNumber(num::squaredError(bins, current)));
    if (!(bins.maxxsemi > 0)) return graph->clear();

    grcontext &g = graph->begin();
    const double end = bins.maxxsemi;
    if (countRadios->value()) {
        g.ylabeltext = "Number of point pairs";
        const double width = end / numbins;
        for (int k = 1; k <= bins.counts.size(); ++k)
            addrect(g, blue, (k - 1) * width, 0, k * width, bins.counts[k], Opacity::Partial);
    } else {
        g.ylabeltext = "Variance";
        for (int i = 0; i < curveSegments; ++i) {
            const double from = end / curveSegments * i, to = end / curveSegments * (i + 1);
            addfunctionline(g, Layer::Data, red, from, to, [this](double x) { return current.semimodel(x); });
        }
        addxypoints(g, blue, bins.bindvec, bins.binsvec);
    }
    autoscale(g);
    setlinearx(g, 0);
    setlineary(g, 0);
    graph->draw();
}
