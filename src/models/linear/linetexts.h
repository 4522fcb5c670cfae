// The result texts of straight-line fits.
#pragma once

#include "models/linear/linefits.h"

#include <QString>

namespace models {

QString lineStatisticsText(const LineFit &fit, const LineOptions &options, const QString &name);
QString residualStatisticsText(const ResidualStatistics &statistics);
QString slopeComparisonText(const std::vector<LineFit> &fits, const LineOptions &options);

} // namespace models
