// Histograms with fitted curves, and what they and other density plots need.
#pragma once

#include "graphics/graphmodel.h"
#include "numerics/distributions/normalcurves.h"

// These take at least one value, all known.
int histbins(num::Values data);           // a default number of classes
double kernelbandwidth(num::Values data); // of a Gaussian kernel
std::vector<num::NormalCurve> kernels(num::Values data, double bandwidth);

Argb histogramcolor(int i); // of the column with that index, from 0

struct HistogramOptions {
    int colindex = 0; // selects the colour of the curves, and of the bars when `color` is 0
    Argb color = 0;
    int bins = 2;
    bool normal = false, kernel = false; // fitted curves
};

// A missing start or finish is set to that of the data. Nothing is drawn when they are equal. Gives the area
// that the bars have when they hold all of the data, which is that of a curve fitted to these.
double addhistogram(grcontext &g, num::Values data, double &start, double &finish,
                    const HistogramOptions &options);
