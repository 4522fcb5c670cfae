// NTSYS files of multivariate statistics: a matrix, rectangular or the lower triangle of a symmetric one.
#pragma once

#include "document/handover.h"
#include "document/sheet.h"

Sheet readNtsys(QStringView text);
QByteArray writeNtsys(const Tmyarray &data);
