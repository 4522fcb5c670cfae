// The selected data, read from the sheet for an analysis. Nothing after an error box when they can't be used.
#pragma once

#include "document/handover.h"

std::optional<Tmyarray> getarray(bool acceptempty = false);
std::optional<Tcolumns> getcolumns();

// The columns of numbers; there is at least one.
std::optional<Tcolumns> getnumbers();

// The known values of each column that has any.
Samples samplesof(const Tcolumns &columns);

// Two or more selected columns, else the one column split by its groups. Columns of text and groups without
// a known value are left out.
std::optional<Samples> getsamples();

// For checks: shows the message and gives nothing.
std::nullopt_t refuse(const QString &message);
