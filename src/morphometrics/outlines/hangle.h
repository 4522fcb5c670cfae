// Hangle Fourier analysis of closed outlines (Haines and Crampton 2000). One that runs clockwise is taken as
// its mirror image.
#pragma once

#include "morphometrics/outlines/hanglespectrum.h"
#include "numerics/context.h"

namespace morphometrics {

struct NamedOutline {
    std::string name; // for messages
    Outline points;
};

enum class Start { AsGiven, Harmonic2, Harmonic3, Harmonic4, Hmatch, Htree };

// Doubtful outlines give notices; one without extent fails the whole.
std::vector<Spectrum> analyse(const std::vector<NamedOutline> &outlines, int smoothings, Start start,
                              num::Context &context);

} // namespace morphometrics
