/*
 * Gives scripts their drawing routines. `addTo` registers each one, and a call then reads and
 * checks its arguments, asks `withRoomFor` for the graph, and adds objects to it. That function
 * keeps the number of objects and their memory within limits, and `cleargraphic` gives the memory
 * back. Most shapes are added without being shown; `redraw`, `setaxes`, `savegraphic` and
 * `drawmatrix` draw the view. The number arrays count from 1, but the arguments of a call from 0.
 */
#include "scripting/graphroutines.h"

#include "document/handover.h"
#include "graphics/charts/boxplot.h"
#include "graphics/charts/charts.h"
#include "graphics/charts/histogram.h"
#include "graphics/charts/pointplot.h"
#include "graphics/charts/rose.h"
#include "graphics/render/exportgraph.h"
#include "graphics/viewport.h"
#include "scripting/library/numericarrays.h"

namespace scripting {

namespace {

// Limits the objects of a graph and also the bins of one chart.
constexpr Integer mostObjects = 1'000'000;
constexpr qsizetype longestLabel = 1000; // no picture holds more, and every redraw would lay it out

// The colours stand in the order of their codes.
constexpr struct {
    const char *name;
    Argb color;
} colors[] = {{"black", black},       {"red", red},           {"blue", blue}, {"green", green},
              {"purple", 0xFF800080}, {"yellow", 0xFFFFFF00}, {"gray", grey}, {"brown", 0xFFA52A2A}};

// An unknown code gives black instead of an error.
Argb inttocolor(Integer code) { return code >= 0 && code < std::ssize(colors) ? colors[code].color : black; }

// The graph's own sums and differences must stay finite.
num::TarrayD drawable(num::TarrayD numbers) {
    // Leaves ample room: even the square of the largest difference, (2e150)^2 = 4e300, is still a
    // finite double.
    if (std::ranges::any_of(numbers, [](double x) { return std::abs(x) > 1e150; }))
        fail("A number is too large to be drawn");
    return numbers;
}

// The first arguments; nothing when one of them is missing.
template <std::size_t count> std::optional<std::array<double, count>> coordinates(const Call &call) {
    std::array<double, count> numbers{};
    // Goes through an array of one number, so that single coordinates meet the same limit as
    // vectors.
    for (std::size_t i = 0; i < count; ++i) numbers[i] = drawable({call.number(i)})[1];
    return std::ranges::any_of(numbers, num::isMissing) ? std::nullopt : std::optional(numbers);
}

struct Points {
    num::TarrayD x, y;
};

Points vectorPoints(const Call &call) {
    const num::TarrayD x = numbersOf(call[0].toArray());
    // The length of the first vector goes along when the second is read, as the callers use one
    // index for both.
    return {drawable(x), drawable(numbersOf(call[1].toArray(), x.size()))};
}

// A vector, or the first column of a matrix.
num::TarrayD sample(const Value &data) {
    const Array &a = data.toArray();
    return drawable(a.dimensions() == 1 ? numbersOf(a) : numbersOf(a, rowsOf(a), 1).column(1));
}

int binCount(const Value &value) {
    const Integer bins = value.toInteger();
    // Checked as a 64-bit integer, before the cast to int could cut it.
    if (bins < 1 || bins > mostObjects) fail("The number of bins must be from 1 to a million");
    return static_cast<int>(bins);
}

// The extension of a picture counts in any case, that of SVG and PDF only in small letters.
GraphFormat formatOf(const QString &path) {
    const auto format = formatofending(path);
    // An unknown ending counts as a picture here, but the test for `!format` comes first in the
    // condition below and ends the call.
    const bool isPicture = format != GraphFormat::SVG && format != GraphFormat::PDF;
    if (!format || !(isPicture || path.endsWith(".svg") || path.endsWith(".pdf")))
        fail("The file name must end in .svg, .pdf, .jpg, .tif, .gif, .png or .bmp");
    return *format;
}

} // namespace

void GraphRoutines::addTo(Library &library) {
    // A constant's value is its place in the table, the same index that `inttocolor` uses: black
    // is 0, red 1, blue 2. A new colour belongs at the end, or the codes in existing scripts would
    // change their meaning.
    for (int code = 0; const auto &[name, color] : colors) library.addConstants({{name, code++}});

    const auto routine = [this](const char *name, std::size_t count,
                                void (GraphRoutines::*method)(const Call &)) {
        // The closure keeps `this`, so this object must live as long as the library can call its
        // routines.
        return Builtin(name, count, [this, method](const Call &call) { (this->*method)(call); });
    };
    library.addRoutines({
        routine("cleargraphic", 0, &GraphRoutines::cleargraphic),
        routine("redraw", 0, &GraphRoutines::redraw),
        routine("savegraphic", 1, &GraphRoutines::savegraphic),
        routine("setaxes", 4, &GraphRoutines::setaxes),
        routine("drawline", 5, &GraphRoutines::drawline),
        routine("drawpolyline", 3, &GraphRoutines::drawpolyline),
        routine("drawtext", 4, &GraphRoutines::drawtext),
        routine("drawpoints", 3, &GraphRoutines::drawpoints),
        routine("drawconvexhull", 3, &GraphRoutines::drawconvexhull),
        routine("drawsymbols", 4, &GraphRoutines::drawsymbols),
        routine("drawmatrix", 2, &GraphRoutines::drawmatrix),
        routine("drawhistogram", 4, &GraphRoutines::drawhistogram),
        routine("drawbars", 2, &GraphRoutines::drawbars),
        routine("drawboxplot", 3, &GraphRoutines::drawboxplot),
        routine("drawrose", 4, &GraphRoutines::drawrose),
        routine("drawellipse", 6, &GraphRoutines::drawellipse),
        routine("drawrectangle", 5, &GraphRoutines::drawrectangle),
    });
}

// To be called before anything is added: `objects` is the most that the caller may add, `bytes`
// what they hold besides. A refusal leaves the graph as it was. The bytes add up over calls until
// the graph is cleared.
grcontext &GraphRoutines::withRoomFor(Integer objects, double bytes) {
    if (std::ssize(view.graph().grobjects) + objects > mostObjects)
        fail("The graph holds at most a million objects");
    contents.resize(contents.size() + bytes);
    return view.graph();
}

// ---- The whole graph ----

void GraphRoutines::redrawgraphic() {
    grcontext &g = view.graph();
    // Sectors, as in a rose, need a square view and equal scales, or their circles would look like
    // ellipses.
    const bool round =
        std::ranges::any_of(g.grobjects, [](const grobject &item) { return item.otyp == otype::Sector; });
    view.setSquare(round);
    autoscale(g);
    // Comes after `autoscale`, as it starts from the scales found there.
    if (round) equalscales(g);
    view.draw();
}

void GraphRoutines::cleargraphic(const Call &) {
    grcontext &g = view.graph();
    cleargraph(g);
    g.colorscale = g.absolutey = false; // as before any `drawmatrix`
    // The objects are gone, so the memory counted for them is free again.
    contents.resize(0);
}

void GraphRoutines::redraw(const Call &call) {
    redrawgraphic();
    call.machine.serve();
}

void GraphRoutines::setaxes(const Call &call) {
    const auto limits = coordinates<4>(call);
    // One missing limit leaves all four axes' ends as they were.
    if (!limits) return;
    grcontext &g = view.graph();
    // The array becomes a tuple of four, in the order of the arguments: start and end of x, then
    // start and end of y.
    std::tie(g.xscalestart, g.xscaleend, g.yscalestart, g.yscaleend) = std::tuple_cat(*limits);
    setscale(g);
    view.draw();
    call.machine.serve();
}

void GraphRoutines::savegraphic(const Call &call) {
    const QString path = call.text(0);
    // Found before drawing, so a wrong ending fails at once.
    const GraphFormat format = formatOf(path);
    const bool isPicture = format != GraphFormat::SVG && format != GraphFormat::PDF;
    // The bitmap is taken from the view, which must therefore show the present graph. SVG and PDF
    // are written from the graph itself and get an empty image.
    view.draw();
    const QString failure = exportgraph(view.graph(), isPicture ? view.bitmap() : QImage(), path, format);
    if (failure.isEmpty()) return;
    // A picture that can't be saved ends in a script error; for SVG and PDF the failure goes to
    // the messages.
    if (isPicture) fail(failure);
    messages.complain(call.machine, failure);
}

// ---- Shapes ----

void GraphRoutines::drawline(const Call &call) {
    // With a missing coordinate there is nothing to draw, and the script goes on. The other shapes
    // with single coordinates do the same.
    if (const auto ends = coordinates<4>(call)) {
        const auto [x1, y1, x2, y2] = *ends;
        addline(withRoomFor(1), Layer::Data, inttocolor(call.integer(4)), x1, y1, x2, y2);
    }
}

void GraphRoutines::drawpolyline(const Call &call) {
    const auto [x, y] = vectorPoints(call);
    const Argb color = inttocolor(call.integer(2));
    // Room for all segments is asked for at once, so a line is not left half drawn at the limit.
    // Four points make three segments, with `i` from 1 to 3.
    grcontext &g = withRoomFor(x.size() - 1);
    for (int i = 1; i < x.size(); ++i) addline(g, Layer::Data, color, x[i], y[i], x[i + 1], y[i + 1]);
}

void GraphRoutines::drawtext(const Call &call) {
    if (const auto place = coordinates<2>(call)) {
        const auto [x, y] = *place;
        // Cut before its bytes are counted, so one label takes at most 2 * 1000 bytes.
        const QString text = call.text(2).left(longestLabel);
        addtext(withRoomFor(1, 2 * static_cast<double>(text.size())), Layer::Over,
                inttocolor(call.integer(3)), x, y, text);
    }
}

void GraphRoutines::drawpoints(const Call &call) { addPoints(call, otype::Dot); }

void GraphRoutines::drawsymbols(const Call &call) {
    constexpr int lastSymbol = 15;
    // A code outside 0 to 15 draws nothing, unlike an unknown colour, which becomes black.
    if (const Integer code = call.integer(3); code >= 0 && code <= lastSymbol)
        addPoints(call, symbolkind(static_cast<int>(code)));
}

void GraphRoutines::addPoints(const Call &call, otype kind) {
    // Two single numbers become vectors of one point, so both forms share the loop below.
    const auto [x, y] = call[0].isArray() ? vectorPoints(call)
                                          : Points{drawable({call.number(0)}), drawable({call.number(1)})};
    const Argb color = inttocolor(call.integer(2));
    // Counts points with a missing coordinate too, though the loop leaves them out; the room asked
    // for is an upper limit.
    grcontext &g = withRoomFor(x.size());
    for (int i = 1; i <= x.size(); ++i)
        if (!num::isMissing(x[i]) && !num::isMissing(y[i])) addpoint(g, Layer::Data, color, x[i], y[i], kind);
}

void GraphRoutines::drawconvexhull(const Call &call) {
    const auto [x, y] = vectorPoints(call);
    // All points carry group 1, which gives a single hull around them.
    const num::TarrayI oneGroup(x.size(), 1);
    const num::TarrayCol color(x.size(), inttocolor(call.integer(2)));
    // The hull is one object, but its memory is reckoned by the points, four doubles for each: 100
    // points count as 3200 bytes.
    addconvexhulls(withRoomFor(1, 4.0 * x.size() * sizeof(double)), color, x, y, oneGroup, 1);
}

void GraphRoutines::drawellipse(const Call &call) {
    if (const auto shape = coordinates<5>(call)) {
        const auto [cx, cy, major, minor, angle] = *shape;
        addellipse(withRoomFor(1), Layer::Data, inttocolor(call.integer(5)), cx, cy, major, minor, angle,
                   Opacity::Partial);
    }
}

void GraphRoutines::drawrectangle(const Call &call) {
    if (const auto corners = coordinates<4>(call)) {
        const auto [x1, y1, x2, y2] = *corners;
        addrect(withRoomFor(1), inttocolor(call.integer(4)), x1, y1, x2, y2);
    }
}

// ---- Charts ----

void GraphRoutines::drawmatrix(const Call &call) {
    const Array &a = call[0].toArray();
    const int rows = rowsOf(a), columns = columnsOf(a);
    const num::TarrayDD matrix = numbersOf(a, rows, columns);
    // The smallest and largest known value set the colour scale below. If all are missing there is
    // no such range, so nothing is drawn and the graph stays unchanged.
    const num::TarrayD known = drawable(knownvalues({matrix.data(), rows * columns}));
    if (known.empty()) return;

    grcontext &g = withRoomFor(1, double(rows) * columns * sizeof(double));
    // Columns run to the right from 0 and rows downward from 0, so the first row is on top: 3 rows
    // and 5 columns fill x from 0 to 5 and y from -3 to 0.
    addmatrix(g, 0, -rows, columns, 0, matrix, call.boolean(1));
    g.colorscale = g.absolutey = true;
    g.countedx = g.countedy = true;
    g.colorscalemin = std::ranges::min(known);
    g.colorscalemax = std::ranges::max(known);
    // The axes fit the matrix exactly, whatever was drawn before.
    std::tie(g.xscalestart, g.xscaleend, g.yscalestart, g.yscaleend) = std::tuple(0, columns, -rows, 0);
    setscale(g);
    view.draw();
}

void GraphRoutines::drawhistogram(const Call &call) {
    const num::TarrayD data = knownvalues(sample(call[0]));
    const HistogramOptions options{
        .color = inttocolor(call.integer(2)), .bins = binCount(call[1]), .kernel = call.boolean(3)};
    double start = num::missing, finish = num::missing;
    // One object for each bin and one more for the kernel, as true counts as 1: 10 bins with a
    // kernel ask for 11. The call also fills in `start` and `finish`, and a range without width is
    // told as a message, not an error.
    addhistogram(withRoomFor(options.bins + options.kernel), data, start, finish, options);
    if (start >= finish) messages.complain(call.machine, "No spread in data");
}

void GraphRoutines::drawbars(const Call &call) {
    const num::TarrayD data = sample(call[0]);
    // One bar for each value of the sample.
    addbars(withRoomFor(data.size()), inttocolor(call.integer(1)), data);
}

void GraphRoutines::drawboxplot(const Call &call) {
    num::TarrayD data = knownvalues(sample(call[0]));
    const BoxplotOptions options{.x = static_cast<double>(call.integer(1)), .outliers = call.boolean(2)};
    constexpr int boxAndWhiskers = 6;
    // At most half of the values are counted as outliers: 40 values ask for 6 + 20 = 26 objects.
    const int mostOutliers = options.outliers ? data.size() / 2 : 0;
    if (!data.empty()) addboxplot(withRoomFor(boxAndWhiskers + mostOutliers), data, options);
}

void GraphRoutines::drawrose(const Call &call) {
    const num::TarrayD angles = knownvalues(sample(call[0]));
    const RoseOptions options{
        .nbins = binCount(call[1]), .equalarea = call.boolean(2), .kernel = call.boolean(3)};
    // Sectors are counted like the bins of a histogram, with one more object for the kernel. They
    // are also what makes the next `redraw` choose a square view.
    addrose(withRoomFor(options.nbins + options.kernel), angles, options);
}

} // namespace scripting
