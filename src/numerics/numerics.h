// The whole numerical library.
#pragma once

#include "numerics/arrays.h"
#include "numerics/bitset.h"
#include "numerics/context.h"
#include "numerics/descriptive.h"
#include "numerics/random.h"
#include "numerics/sorting.h"
