// A number field with arrows that takes a point and a comma as the decimal sign, as all other fields do.
#pragma once

#include <QDoubleSpinBox>

class DecimalSpinBox : public QDoubleSpinBox {
public:
    QValidator::State validate(QString &input, int &position) const override {
        for (const QChar sign : {u'.', u','}) input.replace(sign, locale().decimalPoint());
        return QDoubleSpinBox::validate(input, position);
    }
};
