// The file of a transfer function. A line each: the numbers of species, samples, components and factors; the
// species on the components; the samples; the number of coefficients; the coefficients. It holds no rotation:
// the reader makes that again.
#pragma once

#include "ordination/calibration/cabfac.h"

#include <QByteArray>

namespace ordination {

QByteArray writeTransferFunction(const SpeciesComponents &components, const TransferFunction &function);

// Takes a point or a comma in numbers. Fails, naming the line, on a file whose counts and lines don't agree.
TransferFunction readTransferFunction(const QByteArray &file, num::Context &context);

} // namespace ordination
