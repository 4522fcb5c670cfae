// Numbers that code groups, told from measurements, scores and counts.
#pragma once

#include "document/handover.h"

// Names the samples that look like codes beside the others; with gaps, each has its own length.
QStringList codesOfGroups(const Samples &samples);
