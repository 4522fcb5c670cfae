// The two-sample tests as result texts. `counts` are the numbers of permutations and bootstrap replicates.
#pragma once

#include "document/handover.h"
#include "numerics/task.h"
#include "windows/resulttext.h"

namespace univariate {

struct TestText {
    TestText(const ResultText &text, const QString &notice = {}) : text(text), notice(notice) {}

    QString text, notice; // the notice stands beside it
};

TestText ttests(const Samples &samples, const QList<int> &counts, num::Task &task);
TestText Ftests(const Samples &samples, const QList<int> &counts, num::Task &task);
TestText manntests(const Samples &samples, const QList<int> &counts, num::Task &task);
TestText moodtests(const Samples &samples, const QList<int> &, num::Task &task);
TestText kstests(const Samples &samples, const QList<int> &counts, num::Task &task);
TestText adtest(const Samples &samples, const QList<int> &counts, num::Task &task);
TestText eppstest(const Samples &samples, const QList<int> &counts, num::Task &task);
TestText cvartests(const Samples &samples, const QList<int> &counts, num::Task &task);

} // namespace univariate
