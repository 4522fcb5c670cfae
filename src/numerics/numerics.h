// The whole numerical library.
#pragma once

#include "numerics/arrays.h"
#include "numerics/context.h"
