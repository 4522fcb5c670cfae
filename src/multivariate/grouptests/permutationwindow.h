// What the windows of ANOSIM and PERMANOVA share: a text, the number of permutations and the index.
#pragma once

#include "document/wording.h"
#include "multivariate/grouptests/distancetests.h"
#include "multivariate/rowdistances.h"
#include "numerics/subarrays.h"
#include "windows/analysiswindow.h"
#include "windows/resulttext.h"
#include "windows/selecteddata.h"

namespace multivariate {

class PermutationWindow : public Analysis<Tmyarray> {
protected:
    using Analysis::Analysis;

    void addSummary();

    static std::optional<Tmyarray> readOneWay(const AtLeast &groupSize);
    static std::optional<Tmyarray> readTwoWay(int leastLevels);

    // Runs test(data, factors, options, task); show(result, text) goes on with the summary below its heading.
    template <class Test, class Show> void runTest(const ResultText &heading, Test test, Show show) {
        const PermutationOptions options = readOptions();
        const QString reasons = hasNewData() ? unfitGroups({}, data()) : ""; // if the test fails
        run(
            [=](const Tmyarray &array, num::Task &task) {
                const bool hasOwnColumns = isUserSupplied(options.index.id);
                const num::TarrayDD data =
                    hasOwnColumns ? num::columnsOfRows(array.arr, array.datarownums) : array.arr;
                auto result = test(data, factorsOf(array), options, task);
                if (task.failed()) notice(task, reasons);
                return result;
            },
            [=, this](auto result) {
                ResultText text = heading;
                text.line("<b>Permutation <i>N</i>:</b>", options.permutations);
                show(std::move(result), text);
                summary->setText(text);
            });
    }

    TextView *summary = nullptr;
    CountField *NEdit = nullptr;

private:
    static FactorPair factorsOf(const Tmyarray &array);
    PermutationOptions readOptions();

    Choice<num::SimilarityIndex> *corrCombo = nullptr;
};

} // namespace multivariate
