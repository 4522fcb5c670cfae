/*
 * Turns graphs into a sequence of typed values and back. The order of the plain fields is written
 * down once, in eachnumber and eachsetting, which run with Put to write and with Get to read; the
 * remaining parts are paired functions that must change together. Reading reports trouble through
 * the failed state of the reader, which the loops and the functions that allocate check. A graph
 * counts only if the reader has not failed by its end.
 */
#include "plots/basketfile.h"

#include "plots/typedvalues.h"

#include <cmath>
#include <type_traits>

namespace plots {

namespace {

// The type of a field picks the overload and thereby its form in the file, so changing a field
// from float to double in the graph model changes the format.
struct Put {
    TypedWriter &file;
    void operator()(double value) const { file.number(value); }
    void operator()(float value) const { file.single(value); }
    void operator()(int value) const { file.integer(value); }
    void operator()(bool value) const { file.boolean(value); }
    void operator()(const QString &value) const { file.text(value); }
};

// The counterpart of Put: each overload must call the reading function that matches the writing
// one for the same type.
struct Get {
    TypedReader &file;
    void operator()(double &value) const { value = file.number(); }
    void operator()(float &value) const { value = file.single(); }
    void operator()(int &value) const { value = file.integer(); }
    void operator()(bool &value) const { value = file.boolean(); }
    void operator()(QString &value) const { value = file.text(); }
};

// The order in the file, for writing and for reading.
template <class Each, class Item, class Detail> void eachnumber(Each each, Item &item, Detail &d) {
    // The comma fold runs from left to right, so the order of the arguments is the order in the
    // file.
    const auto all = [&](auto &...values) { (each(values), ...); };
    all(item.x1, item.y1, d.z1, item.x2, item.y2, d.z2, d.x1r, d.x2r, d.y1r, d.y2r, d.z1r, d.z2r);
    all(d.r, d.a1, d.a2, d.fillValue);
}

template <class Each, class Graph> void eachsetting(Each each, Graph &g) {
    const auto all = [&](auto &...values) { (each(values), ...); };
    all(g.height, g.width, g.xscalestart, g.yscalestart, g.ellipselevel, g.symbolsize, g.xscaleend,
        g.yscaleend);
    all(g.doublescalefact, g.colorscalemin, g.colorscalemax, g.scalex, g.scaley, g.xlabeloffset);
    all(g.M, g.vertfontrotation, g.mintick, g.mintick2, g.penwidth, g.colorscheme);
    // Goes through a float, whatever type the graph uses. The value is copied back only for a
    // graph that can be changed; for a const one, as in writing, that assignment would not
    // compile.
    auto fontsize = static_cast<float>(g.fontsize);
    each(fontsize);
    if constexpr (!std::is_const_v<Graph>) g.fontsize = fontsize;
    // Holds a place in the format: false is written, and what is read here is dropped.
    bool exporting = false; // always
    all(g.xlabels, g.grid, g.axes, g.centerAx, g.colors, g.polargrid, g.colorscale, g.ternary, g.legend);
    all(g.absolutey, g.pointsymbols, g.filledpoly, g.frame, g.blue, g.nohorizaxis, g.doublescale, g.flipaxes);
    all(exporting, g.xlabeltext, g.ylabeltext, g.title, g.ternarylabel1, g.ternarylabel2, g.ternarylabel3,
        g.font);
}

// ---- Writing ----

void putcolor(TypedWriter &file, Argb color) {
    // Colour and opacity are two integers: 0x80FF0000 becomes 16711680 and then 128.
    file.integer(color & 0xFFFFFF);
    file.integer(color >> 24);
}

void putlist(TypedWriter &file, const std::vector<double> &list) {
    // The file holds the last index instead of the length: 2 for three values, -1 for an empty
    // list.
    file.integer(static_cast<qint64>(list.size()) - 1);
    for (const double value : list) file.number(value);
}

// Row 0 and column 0 belong to the format; they hold nothing.
void putmatrix(TypedWriter &file, const num::TarrayDD &matrix) {
    file.integer(matrix.rows());
    file.integer(matrix.columns());
    // A matrix of 2 rows and 3 columns takes 3 × 4 = 12 numbers, with zeros along the border.
    for (int i = 0; i <= matrix.rows(); ++i)
        for (int j = 0; j <= matrix.columns(); ++j) file.number(i > 0 && j > 0 ? matrix[i][j] : 0);
}

// The order here is that of getitem; a value added to one needs its place in the other.
void putitem(TypedWriter &file, const grobject &item) {
    const grdetail &d = item.detail();
    eachnumber(Put{file}, item, d);
    putcolor(file, item.Color);
    putcolor(file, d.fillColor);
    file.integer(static_cast<int>(item.style));
    file.text(d.text);
    file.integer(static_cast<int>(item.layer));
    file.integer(static_cast<int>(item.otyp));
    // Fills a place in the format; getitem reads it and drops it.
    file.integer(0);
    // The flag tells the reader whether a picture follows. The matrix below has such a flag too.
    file.boolean(item.otyp == otype::Bbitmap);
    if (item.otyp == otype::Bbitmap) file.picture(d.bitmap);
    file.integer(d.symbol);
    file.boolean(item.visible);
    file.boolean(item.colormapped);
    putlist(file, d.pointlistx);
    putlist(file, d.pointlisty);
    file.boolean(item.otyp == otype::Matrix);
    if (item.otyp == otype::Matrix) putmatrix(file, d.matrix);
}

// The file has no place for logarithmic axes, so such a graph is kept as a linear one.
grcontext linear(grcontext g) {
    // The limits of a logarithmic axis are exponents: 0 and 3 become 1 and 1000. The graph is
    // passed by value, so the one in the basket keeps its own limits.
    const auto undo = [](bool log, double &start, double &end) {
        if (!log) return;
        start = std::pow(10, start);
        end = std::pow(10, end);
    };
    undo(g.logx, g.xscalestart, g.xscaleend);
    undo(g.logy, g.yscalestart, g.yscaleend);
    return g;
}

// ---- Reading ----

constexpr int numberSize = 9; // bytes of a number in the file

Argb getcolor(TypedReader &file) {
    const auto rgb = static_cast<Argb>(file.integer(0, 0xFFFFFF));
    // The cast comes before the shift, because 255 shifted by 24 bits does not fit an int.
    return rgb | static_cast<Argb>(file.integer(0, 255)) << 24;
}

std::vector<double> getlist(TypedReader &file) {
    // Widened before adding 1, which would overflow the largest int.
    const qint64 count = qint64{file.integer(-1)} + 1;
    // Checked before the list is allocated: with 90 bytes left, at most 10 numbers can follow, so
    // a larger count fails here instead of asking for the memory.
    if (count > file.bytesLeft() / numberSize) file.fail();
    if (file.failed()) return {};
    std::vector<double> list(static_cast<std::size_t>(count));
    for (double &value : list) value = file.number();
    return list;
}

num::TarrayDD getmatrix(TypedReader &file) {
    const int rows = file.integer(0), columns = file.integer(0);
    // Counts row 0 and column 0 too: 2 rows and 3 columns need 12 numbers, or 108 bytes. The
    // product is taken in 64 bits, where it cannot overflow.
    if ((qint64{rows} + 1) * (qint64{columns} + 1) > file.bytesLeft() / numberSize) file.fail();
    if (file.failed()) return {};
    num::TarrayDD matrix(rows, columns);
    for (int i = 0; i <= rows; ++i)
        for (int j = 0; j <= columns; ++j) {
            // Every number is read, also those of the border, to keep the place in the file; only
            // the inner ones are stored.
            const double value = file.number();
            if (i > 0 && j > 0) matrix[i][j] = value;
        }
    return matrix;
}

// The drawing counts on these numbers: with others it takes hours, or a page without end.
bool drawable(const grobject &item, const grdetail &d) {
    // A NaN fails these comparisons as well, so it is refused like a number out of range.
    if (item.otyp == otype::Ellipse) return d.a1 >= 0 && d.a1 <= 1e9; // the size of its sample
    if (item.otyp == otype::Toplabel) return std::fabs(item.x1) <= 1e6 && item.x2 >= 0;
    return true;
}

grobject getitem(TypedReader &file) {
    grobject item;
    grdetail d;
    eachnumber(Get{file}, item, d);
    item.Color = getcolor(file);
    d.fillColor = getcolor(file);
    item.style = static_cast<TStrokeDash>(file.integer(0, static_cast<int>(TStrokeDash::Custom)));
    d.text = file.text();
    item.layer = static_cast<Layer>(file.integer());
    // Must be known before the symbol, whose allowed range depends on it.
    item.otyp = static_cast<otype>(file.integer(0, static_cast<int>(otype::TxtCenter)));
    file.integer();
    if (file.boolean()) d.bitmap = file.picture();
    // Exactly one branch runs, so one integer is read whatever the type.
    d.symbol = item.otyp == otype::Image  ? file.integer(1, 8)
             : item.otyp == otype::Matrix ? file.integer(0, 2)
                                          : file.integer();
    item.visible = file.boolean();
    item.colormapped = file.boolean();
    d.pointlistx = getlist(file);
    d.pointlisty = getlist(file);
    if (file.boolean()) d.matrix = getmatrix(file);
    if (!drawable(item, d)) file.fail();
    // An item whose details are all defaults gets none of its own.
    if (d != grdetail()) item.setDetail(std::move(d));
    return item;
}

grcontext getgraph(TypedReader &file) {
    grcontext g;
    g.name = file.text();
    g.thumbnail = file.picture();
    // The count is not trusted to end the loop: it also stops at the first failure, as when the
    // data run out early.
    for (int left = file.integer(0); left > 0 && !file.failed(); --left) g.grobjects.push_back(getitem(file));
    eachsetting(Get{file}, g);
    if (g.colorscheme < 0 || g.colorscheme > 4) file.fail();
    // Written as a negation so that a NaN fails too.
    if (!(g.symbolsize > 0 && g.symbolsize <= 100)) file.fail();
    return g;
}

} // namespace

QByteArray writebasket(const std::vector<grcontext> &basket) {
    TypedWriter file;
    file.integer(static_cast<qint64>(basket.size()));
    for (const grcontext &g : basket) {
        file.text(g.name);
        file.picture(g.thumbnail);
        file.integer(static_cast<qint64>(g.grobjects.size()));
        for (const grobject &item : g.grobjects) putitem(file, item);
        // Name, thumbnail and items come from the graph itself, the settings from its linear copy,
        // and they follow the items as in getgraph.
        const grcontext settings = linear(g);
        eachsetting(Put{file}, settings);
    }
    return file.bytes();
}

BasketContent readbasket(const QByteArray &bytes) {
    TypedReader file(bytes);
    BasketContent content;
    for (int left = file.integer(0); left > 0 && !file.failed(); --left) {
        grcontext g = getgraph(file);
        // A graph that failed halfway is dropped. If the third of five is broken, the first two
        // are returned and complete is false.
        if (!file.failed()) content.graphs.push_back(std::move(g));
    }
    content.complete = !file.failed();
    return content;
}

} // namespace plots
