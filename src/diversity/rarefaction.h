// The taxa expected among fewer individuals (Hurlbert 1971) or in fewer samples (Mao's tau; Colwell, Mao and
// Chang 2004). The conditional variance is that of Heck, van Belle and Simberloff (1975), the unconditional
// that of Colwell et al. (2012).
#pragma once

#include "diversity/abundances.h"
#include "numerics/task.h"

namespace diversity {

struct RarefactionPoints {
    num::TarrayD size, taxa, deviation;
};
struct RarefactionCurve : RarefactionPoints {
    QString name;
    RarefactionPoints onlogaxes = {}; // others, when these lie far apart there
};
using RarefactionCurves = std::vector<RarefactionCurve>;

enum class RarefactionVariance { None, Conditional, Unconditional };

// Curves of the truncated counts, at the sizes 1, 1 + step, ... and those of all samples, up to the sample's
// own; the step follows the largest sample, and is shorter below the sizes of much smaller ones.
RarefactionCurves rarefyIndividuals(const Samples &samples, RarefactionVariance variance, bool stepByOne,
                                    num::Task &task);

// What logarithmic axes need of a large sample, of which the curves lack most of the small sizes.
bool lackSmallSizes(const RarefactionCurves &curves);
std::vector<RarefactionPoints> rarefyForLogAxes(const Samples &samples, RarefactionVariance variance,
                                                num::Task &task);

RarefactionCurve rarefySamples(const Samples &samples, num::Task &task);

} // namespace diversity
