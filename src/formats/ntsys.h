// NTSYS files of multivariate statistics: a matrix, rectangular or the lower triangle of a symmetric one.
#pragma once

#include "document/handover.h"
#include "document/sheet.h"
#include "formats/outcome.h"

Sheet readNtsys(QStringView text, Notices &notices);
QByteArray writeNtsys(const Tmyarray &data);
