// The window of Univariate > Two-sample tests (F, t, Mann-Wh, Kolm-Sm etc.).
#pragma once

#include "univariate/samples/twosampletexts.h"
#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

namespace univariate {

class TtwosampleForm : public Analysis<Samples> {
public:
    TtwosampleForm();

private:
    // A test on a tab of its own: writes its text from the samples and the numbers in its fields.
    struct Test {
        TextView *view;
        QList<CountField *> fields;
        TestText (*text)(const Samples &samples, const QList<int> &counts, num::Task &task);
    };
    void addTest(const QString &caption, const QStringList &fields, decltype(Test::text) text);

    std::optional<Samples> read() override;
    void compute() override;
    void compute(const QList<Test> &chosen);

    QList<Test> tests;
};

} // namespace univariate
