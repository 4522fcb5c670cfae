// TPS files of morphometrics: the landmarks or the outline of one specimen in each row, x beside y.
#pragma once

#include "document/handover.h"
#include "document/sheet.h"
#include "formats/outcome.h"

bool isTps(QStringView text);
Sheet readTps(QStringView text, Notices &notices);
QByteArray writeTps(const Tmyarray &data);
