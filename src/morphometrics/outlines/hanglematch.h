// The starting points of all outlines, chosen so that their spectra are most alike (Haines and Crampton
// 2000).
#pragma once

#include "morphometrics/outlines/hanglespectrum.h"
#include "numerics/context.h"

namespace morphometrics {

// Takes in one outline after the other, and moves each by whole samples to the nearest best match with the
// mean of the others.
void HMATCH(std::vector<Spectrum> &spectra, num::Context &context);

// Joins the two most similar outlines or clusters at their best match, until one cluster is left.
void HTREE(std::vector<Spectrum> &spectra, num::Context &context);

} // namespace morphometrics
