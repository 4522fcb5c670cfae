// The two-sample tests as result texts. `counts` are the numbers of permutations and bootstrap replicates.
#pragma once

#include "document/handover.h"
#include "numerics/task.h"

namespace univariate {

QString ttests(const Samples &samples, const QList<int> &counts, num::Task &task);
QString Ftests(const Samples &samples, const QList<int> &counts, num::Task &task);
QString manntests(const Samples &samples, const QList<int> &counts, num::Task &task);
QString moodtests(const Samples &samples, const QList<int> &, num::Task &task);
QString kstests(const Samples &samples, const QList<int> &counts, num::Task &task);
QString adtest(const Samples &samples, const QList<int> &counts, num::Task &task);
QString eppstest(const Samples &samples, const QList<int> &counts, num::Task &task);
QString cvartests(const Samples &samples, const QList<int> &counts, num::Task &task);

} // namespace univariate
