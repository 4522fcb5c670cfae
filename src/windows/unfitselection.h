// The refusals of a selection that say what is selected instead.
#pragma once

#include "document/refusals.h"
#include "windows/selecteddata.h"

QString unfitColumns(const QString &message); // too few, too many or of other types
