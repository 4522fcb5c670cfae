#pragma once

#include "univariate/counts/proportion.h"
#include "windows/resulttext.h"

namespace univariate {

// Ends the text of a proportion's test, which each window begins in its own words.
inline QString withProportionTest(ResultText text, double hypothetical, const ProportionTest &test) {
    return text.line()
        .line("<b>Hypothetical proportion:</b>", hypothetical)
        .line()
        .line("<b><i>Z</i> </b>:", test.z)
        .line("<b><i>p</i> (same)</b>:", test.p)
        .line();
}

} // namespace univariate
