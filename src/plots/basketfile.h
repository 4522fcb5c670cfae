// The graphics basket as a file.
#pragma once

#include "graphics/graphmodel.h"

namespace plots {

QByteArray writebasket(const std::vector<grcontext> &basket);

struct BasketContent {
    std::vector<grcontext> graphs; // those before the first thing that does not fit the format
    bool complete = false;
};
BasketContent readbasket(const QByteArray &file);

} // namespace plots
