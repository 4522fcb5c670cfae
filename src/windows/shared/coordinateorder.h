// The line beside results that read the latitude before the longitude, when the columns say otherwise.
#pragma once

#include "numerics/arrays.h"

#include <QStringList>

// The latitude may take several columns, for degrees and minutes; then so does the longitude.
QString longitudeFirst(const QStringList &colnames, const num::TarrayDD &places, int columnsOfEach = 1);
