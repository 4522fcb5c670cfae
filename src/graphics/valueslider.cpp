/*
 * Maps a real quantity onto an integer slider: a position counts whole steps, so `step` converts
 * both ways and values read back are multiples of it. A move of the slider rewrites the text first
 * and then emits `changed`, while `setValue` does the first without the second.
 */
#include "graphics/valueslider.h"

#include "document/numbertext.h"

#include <QGridLayout>
#include <QLabel>
#include <QSignalBlocker>
#include <QSlider>

#include <cmath>

ValueSlider::ValueSlider(const QString &label, const SliderRange &range)
    : step(range.step), unit(range.unit), slider(new QSlider(Qt::Horizontal)), text(new QLabel) {
    // With a step of 0.25, 1.1 goes to lround(4.4) = 4 and reads back as 1.
    const auto place = [this](double x) { return static_cast<int>(std::lround(x / step)); };
    slider->setRange(place(range.lowest), place(range.highest));
    // Fewer than ten steps would otherwise give a page step of 0.
    slider->setPageStep(std::max(1, (slider->maximum() - slider->minimum()) / 10));
    auto *caption = new QLabel(label);
    caption->setBuddy(this);
    setFocusProxy(slider);
    text->setAlignment(Qt::AlignRight);
    auto *layout = new QGridLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setVerticalSpacing(2);
    layout->addWidget(caption, 0, 0);
    layout->addWidget(text, 0, 1);
    layout->addWidget(slider, 1, 0, 1, 2);
    setValue(range.value);
    connect(slider, &QSlider::valueChanged, this, [this] {
        showValue();
        emit changed(this->value());
    });
}

double ValueSlider::value() const { return slider->value() * step; }

void ValueSlider::setValue(double value) {
    // This silences the connected lambda as well, so the text has to be refreshed here.
    const QSignalBlocker blocker(slider);
    slider->setValue(static_cast<int>(std::lround(value / step)));
    showValue();
}

void ValueSlider::showValue() { text->setText(generalNumber(value(), 3) + unit); }
