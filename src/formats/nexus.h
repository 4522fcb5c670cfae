// NEXUS files of phylogenetics: taxa in rows, characters in columns.
#pragma once

#include "document/sheet.h"
#include "formats/outcome.h"

bool isNexus(QStringView text);
Sheet readNexus(QStringView text, Notices &notices);
QByteArray writeNexus(const Sheet &sheet);
