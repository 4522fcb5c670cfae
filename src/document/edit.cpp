#include "document/edit.h"

#include <cmath>

EditResult writeBack(Sheet sheet, const Tmyarray &selected, const num::TarrayDD &numbers, int digits) {
    for (int i = 1; i <= numbers.rows(); ++i)
        for (const double x : numbers[i])
            if (!std::isfinite(x)) return EditResult::refused(beyondNumbers);
    for (int k = 1; k <= selected.numcolumns; ++k)
        for (int i = 1; i <= selected.numrows; ++i)
            if (const double x = numbers[i][k]; !num::isMissing(x))
                sheet.setCell(selected.firstrow + i - 1, selected.datacolnums[k], generalNumber(x, digits));
    return sheet;
}
