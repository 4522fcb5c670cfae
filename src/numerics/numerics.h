// The whole numerical library.
#pragma once

#include "numerics/arrays.h"
#include "numerics/bitset.h"
#include "numerics/context.h"
#include "numerics/descriptive.h"
#include "numerics/distributions.h"
#include "numerics/eigen.h"
#include "numerics/linear.h"
#include "numerics/quantiles.h"
#include "numerics/random.h"
#include "numerics/sorting.h"
#include "numerics/special.h"
#include "numerics/studentizedrange.h"
#include "numerics/svd.h"
