// Range-chart datum files: sections with their levels, and where each taxon appears in them.
#pragma once

#include "document/document.h"
#include "formats/outcome.h"

bool isDatum(QStringView text);
Sheet readDatum(QStringView text, Notices &notices);

// The taxon codes and names that may lie beside a datum file.
QList<TaxonName> readDatumDictionary(QStringView text);
