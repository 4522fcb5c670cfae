// TPS files of morphometrics: the landmarks or the outline of one specimen in each row, x beside y.
#pragma once

#include "document/handover.h"
#include "document/sheet.h"

bool isTps(QStringView text);
Sheet readTps(QStringView text);
QByteArray writeTps(const Tmyarray &data);
