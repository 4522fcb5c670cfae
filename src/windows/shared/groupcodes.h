// Numbers that code groups or categories, told from measurements, scores and counts.
#pragma once

#include "document/handover.h"

// Names the samples that look like codes beside the others; with gaps, each has its own length.
QStringList codesOfGroups(const Samples &samples);

// Whether each row holds an individual's categories. As counts they would be more alike than chance allows.
bool areCodesOfRows(const num::TarrayDD &table);
