#include "document/sizeremoval.h"

#include "document/refusals.h"
#include "document/wording.h"
#include "numerics/components/componentanalysis.h"
#include "numerics/fitting/linefit.h"
#include "numerics/statistics/centring.h"
#include "numerics/statistics/descriptive.h"
#include "numerics/statistics/imputation.h"

#include <cmath>

namespace {

using num::TarrayD;
using num::TarrayDD;

TarrayD firstComponent(const TarrayDD &values, num::Context &context) {
    TarrayDD centred = values;
    num::centre(centred);
    const num::Components components = num::findComponents(centred, context);
    return components.d.empty() ? TarrayD() : components.V.column(1);
}

// Projects every row onto the space orthogonal to v.
void removeDirection(TarrayDD &values, const TarrayD &v) {
    double length = 0;
    for (const double x : v) length += x * x;
    for (int i = 1; i <= values.rows(); ++i) {
        double along = 0;
        for (int k = 1; k <= v.size(); ++k) along += values[i][k] * v[k];
        for (int k = 1; k <= v.size(); ++k) values[i][k] -= along * v[k] / length;
    }
}

} // namespace

EditResult removeSize(const Sheet &sheet, const Tmyarray &selected, SizeRemoval method) {
    TarrayDD values = selected.arr;
    if (const int empty = num::fillmissing(values))
        return EditResult::refused("No valid data in column " + selected.colnames[empty - 1]);
    if (const QString rows = emptyRows(selected); !rows.isEmpty()) return EditResult::refused(rows);
    if (values.rows() < 2) return EditResult::refused("Must select at least two rows");

    TarrayDD logs = values;
    if (method != SizeRemoval::IsometricBurnaby) {
        if (const QString why = noLogarithm(sheet, selected); !why.isEmpty()) return EditResult::refused(why);
        for (int i = 1; i <= logs.rows(); ++i)
            for (double &x : logs[i]) x = std::log10(x);
    }

    if (method == SizeRemoval::AllometricStandard) {
        const TarrayD standard = values.column(1), logStandard = logs.column(1);
        const double mean = num::mean(standard);
        for (int k = 1; k <= values.columns(); ++k) {
            const auto line = num::linfit(logStandard, logs.column(k));
            if (!line) return EditResult::refused("The first column must hold different values");
            for (int i = 1; i <= values.rows(); ++i) values[i][k] *= std::pow(mean / standard[i], line->b);
        }
    } else {
        if (method == SizeRemoval::AllometricBurnaby) values = logs;
        num::Context context;
        const TarrayD size = firstComponent(values, context);
        if (context.failed()) return EditResult::refused(QString::fromStdString(context.message()));
        removeDirection(values, size);
    }
    for (int i = 1; i <= values.rows(); ++i)
        for (int k = 1; k <= values.columns(); ++k)
            if (num::isMissing(selected.arr[i][k])) values[i][k] = num::missing;
    constexpr int digits = 7;
    EditResult result = writeBack(sheet, selected, values, digits);
    if (result.sheet)
        result.message =
            unknownValues(unknownsOf(selected), "column means stood in for them, and they stay unknown");
    return result;
}
