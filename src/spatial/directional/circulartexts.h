// What the texts on two columns of angles have alike.
#pragma once

#include "numerics/statistics/descriptive.h"
#include "windows/resulttext.h"

namespace spatial {

inline ResultText headedBy(const QString &first, const QString &second) {
    return ResultText() << "<i><b>" << escaped(first) << "</b></i>" << ind(200) << "<i><b>" << escaped(second)
                        << "</b></i><br><br>";
}

void addSideBySide(ResultText &text, const QString &left, auto first, const QString &right, auto second) {
    text << "<b>" + left + "</b>" << ind(100) << first << ind(200) << "<b>" + right + "</b>" << ind(310)
         << second << "<br>";
}

inline QString meanText(double mean, num::Values angles) {
    return estimateNumber(mean, num::standardError(angles));
}

} // namespace spatial
