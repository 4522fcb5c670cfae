// A slider with its label above and its value beside it.
#pragma once

#include <QWidget>

class QLabel;
class QSlider;

struct SliderRange {
    double lowest, highest, value;
    double step = 1;
    const char *unit = ""; // written behind the value
};

class ValueSlider : public QWidget {
    Q_OBJECT

public:
    ValueSlider(const QString &label, const SliderRange &range);

    double value() const;
    void setValue(double value); // without `changed`

signals:
    void changed(double value);

private:
    void showValue();

    double step;
    const char *unit;
    QSlider *slider;
    QLabel *text;
};
