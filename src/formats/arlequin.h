// Arlequin projects of population genetics: one individual in each row, one allele in each column.
#pragma once

#include "document/sheet.h"
#include "formats/outcome.h"

bool isArlequin(QStringView text);
Sheet readArlequin(QStringView text, Notices &notices);
