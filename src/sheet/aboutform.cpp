#include "sheet/aboutform.h"

#include "sheet/icons.h"

#include <QApplication>
#include <QGraphicsOpacityEffect>
#include <QLabel>
#include <QPropertyAnimation>
#include <QVBoxLayout>

TaboutForm::TaboutForm() : EditWindow("About") {
    auto *logo = new QLabel;
    logo->setPixmap(programIcon().pixmap(96, 96));
    logo->setAlignment(Qt::AlignCenter);
    auto *effect = new QGraphicsOpacityEffect(logo);
    effect->setOpacity(0);
    logo->setGraphicsEffect(effect);
    fadeIn = new QPropertyAnimation(effect, "opacity", this);
    fadeIn->setDuration(15'000);
    fadeIn->setEndValue(1.0);
    fadeIn->setEasingCurve(QEasingCurve::InQuad);

    auto *text = new QLabel("<p style=\"font-size: 18pt\"><b>Darv " + QApplication::applicationVersion()
                            + "</b></p><p>Data analysis for palaeontology, ecology,<br>geology and "
                              "morphometrics</p><p>Built with Qt "
                            + qVersion() + "</p>");
    text->setAlignment(Qt::AlignCenter);

    auto *content = new QWidget;
    auto *layout = new QVBoxLayout(content);
    layout->addWidget(logo);
    layout->addWidget(text);
    addContent(content);
    setFixedSize(sizeHint().expandedTo({400, 290}));
}

void TaboutForm::execute() {
    show();
    if (fadeIn->state() == QAbstractAnimation::Stopped && fadeIn->currentTime() == 0) fadeIn->start();
}
