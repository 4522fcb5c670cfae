// Tables of counts as mosaics: the area of a tile is its share of the total.
#pragma once

#include "graphics/graphmodel.h"

namespace plots {

struct Mosaic {
    struct Block {
        QString name;
        num::TarrayDD counts; // of each tile in each strip
    };
    QStringList tilenames, stripnames;
    std::vector<Block> blocks; // one above the other; a single one has no name
};

struct MosaicOptions {
    enum Annotation { None, GivenValues, Percentages };
    double spacing = 2; // a full strip is 100 high
    Annotation annotation = None;
    bool hidezero = false;
};

void addmosaic(grcontext &g, const Mosaic &mosaic, const MosaicOptions &options);

} // namespace plots
