// The table of an analysis of variance, as a piece of a result text. Each row ends with a line break.
#pragma once

#include <QString>

#include <array>
#include <optional>

struct AnovaLayout {
    std::array<int, 5> columns = {100, 200, 250, 350, 450}; // sum of squares, df, mean square, F, p
    QString sourceHeading = {};
    QString pHeading = "<i>p</i> (same)"; // empty for a table without p
    int sumDigits = 6, testDigits = 4;
    QString undefined = "N/A";
};

// Labels are plain text. `remark` is rich text that stands in the column of p.
class AnovaTable {
public:
    explicit AnovaTable(AnovaLayout layout = {});

    AnovaTable &effect(const QString &label, double sumOfSquares, int df, double f,
                       std::optional<double> p = {});
    AnovaTable &error(const QString &label, double sumOfSquares, int df, const QString &remark = {});
    AnovaTable &total(const QString &label, double sumOfSquares, int df, const QString &remark = {});

    operator QString() const { return text; }

private:
    void startRow(const QString &label, double sumOfSquares, int df);
    void addNumber(int column, double value, int digits);
    AnovaTable &endRow(const QString &remark);

    AnovaLayout layout;
    QString text;
};
