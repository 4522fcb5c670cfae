// The built-in names that need neither a window nor the sheet, a table for each subject.
#pragma once

#include "scripting/engine/library.h"

namespace scripting {

Library standardLibrary(); // all of them

void addMathematics(Library &library);
void addTexts(Library &library);
void addTime(Library &library);
void addFiles(Library &library);
void addArrays(Library &library);
void addStatistics(Library &library);
void addMatrices(Library &library);

} // namespace scripting
