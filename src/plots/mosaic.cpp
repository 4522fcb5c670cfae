/*
 * Lays out tables of counts as rectangles: a strip is as wide as its share of the block, and a
 * tile as high as its share of the strip times the block's height. addmosaic works out the full
 * height and stacks the blocks downwards, each addblock returning where the next one starts.
 * addblock places the names and has addstrip draw each column of counts.
 */
#include "plots/mosaic.h"

#include "document/numbertext.h"
#include "numerics/statistics/descriptive.h"
#include "plots/chartcolors.h"

namespace plots {

namespace {

double total(const num::TarrayDD &counts) {
    double sum = 0;
    for (int i = 1; i <= counts.rows(); ++i) sum += num::total(counts[i]);
    return sum;
}

// This matters when the spacing is 0 too, as a name's span is the tile's size plus the spacing.
constexpr double thinnest = 1e-6; // an empty tile has a name too

// An empty whole gives 0 instead of a division by zero, so an empty strip simply has no width.
double share(double part, double whole) { return whole > 0 ? part / whole : 0; }

class MosaicPlot {
public:
    MosaicPlot(grcontext &g, const Mosaic &mosaic, const MosaicOptions &options)
        : g(g), mosaic(mosaic), options(options) {
        for (const Mosaic::Block &block : mosaic.blocks) sum += total(block.counts);
    }

    // Returns the height at which the next block starts.
    double addblock(const Mosaic::Block &block, double top) const {
        const double blocksum = total(block.counts), height = 100 * share(blocksum, sum);
        if (!block.name.isEmpty())
            addleftspan(g, Layer::Data, black, -14, top - height + 1, height + options.spacing, block.name);
        // If no strip has counts, the search stops at the last one, which then carries the tile
        // names.
        int filled = 1; // the first strip with counts: an empty one has no height
        while (filled < block.counts.columns() && num::total(block.counts.column(filled)) <= 0) ++filled;
        double x = 0, bottom = top;
        for (int j = 1; j <= block.counts.columns(); ++j) {
            const num::TarrayD counts = block.counts.column(j);
            const double width = 100 * share(num::total(counts), blocksum);
            if (&block == &mosaic.blocks.front())
                addtopspan(g, black, x, top + (mosaic.blocks.size() > 1 ? 10 : 7),
                           std::max(width + options.spacing, thinnest), mosaic.stripnames[j - 1]);
            const double end = addstrip(counts, x, top, width, height, j == filled);
            if (j == filled) bottom = end;
            x += width + options.spacing;
        }
        // addstrip has already left one spacing under the last tile, so blocks are two spacings
        // apart. The height in addmosaic counts on this.
        return bottom - options.spacing;
    }

private:
    double addstrip(num::Values counts, double x, double y, double width, double height, bool named) const {
        for (int i = 1; i <= counts.size(); ++i) {
            const double h = height * share(counts[i], num::total(counts));
            if (h > 0 || !options.hidezero) {
                addrect(g, tilecolor(i), x, y, x + width, y - h);
                annotate(counts[i], x + width / 2 - 3, y - h / 2 + 1);
                if (named)
                    addleftspan(g, Layer::Over, black, -8, y - h + 1, std::max(h + options.spacing, thinnest),
                                mosaic.tilenames[i - 1]);
            }
            // A hidden tile takes its spacing too, so strips with counts in one block all end at
            // the same height.
            y -= h + options.spacing;
        }
        return y;
    }

    // Numbers may reach beyond a small tile, so they are black, and dark tiles under them are paler.
    Argb tilecolor(int i) const {
        const Argb color = chartcolor(i - 1);
        if (options.annotation == MosaicOptions::None || qGray(color) >= 100) return color;
        // Mixes two parts of the colour with three parts of white: a channel of 50 becomes (100 +
        // 765) / 5 = 173.
        const auto paler = [](int channel) { return (2 * channel + 3 * 255) / 5; };
        return qRgb(paler(qRed(color)), paler(qGreen(color)), paler(qBlue(color)));
    }

    // Percentages are of the sum over all blocks, not of the strip or block.
    void annotate(double count, double x, double y) const {
        if (options.annotation == MosaicOptions::GivenValues)
            addtext(g, Layer::Over, black, x, y, generalNumber(count, 15, 1, Separator::Point));
        else if (options.annotation == MosaicOptions::Percentages)
            addtext(g, Layer::Over, black, x, y,
                    generalNumber(100 * share(count, sum), 3, 1, Separator::Point));
    }

    grcontext &g;
    const Mosaic &mosaic;
    const MosaicOptions &options;
    double sum = 0;
};

} // namespace

void addmosaic(grcontext &g, const Mosaic &mosaic, const MosaicOptions &options) {
    const double s = options.spacing;
    const auto blocks = static_cast<double>(mosaic.blocks.size());
    const auto tiles = static_cast<double>(mosaic.tilenames.size());
    // Two blocks of three tiles with spacing 2 need 100 + 4 + 8 = 112: two spacings between the
    // blocks and two gaps inside each.
    const double top = blocks > 1 ? 100 + 2 * s * (blocks - 1) + s * blocks * (tiles - 1) : 100 + s * tiles;

    const MosaicPlot plot(g, mosaic, options);
    double y = top;
    for (const Mosaic::Block &block : mosaic.blocks) y = plot.addblock(block, y);

    // Block names stand further left than tile names and need the wider margin. There must be at
    // least one block, as the first is looked at here.
    g.xscalestart = blocks > 1 || !mosaic.blocks.front().name.isEmpty() ? -16 : -10;
    g.xscaleend = 100 + s * static_cast<double>(mosaic.stripnames.size());
    g.yscalestart = 0;
    g.yscaleend = top + 15;
    setscale(g);
}

} // namespace plots
