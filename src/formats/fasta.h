// FASTA files: one sequence in each row.
#pragma once

#include "document/sheet.h"

Sheet readFasta(QStringView text);
QByteArray writeFasta(const Sheet &sheet);
