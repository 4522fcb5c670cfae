// RASC data sets of biostratigraphy, three files of one name: wells with the order of their events, the
// dictionary of taxa, and the events' depths. In the sheet a row is a well, a cell a taxon's depth in it.
#pragma once

#include "document/sheet.h"
#include "formats/outcome.h"

bool isRasc(QStringView text);
Sheet readRasc(QStringView data, QStringView dictionary, QStringView depths, Notices &notices);

struct RascFiles {
    QByteArray data, dictionary, depths;
};
RascFiles writeRasc(const Sheet &sheet);
