// FASTA files: one sequence in each row.
#pragma once

#include "document/sheet.h"

bool isFasta(QStringView text);
Sheet readFasta(QStringView text);
QByteArray writeFasta(const Sheet &sheet);
