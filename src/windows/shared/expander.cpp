#include "windows/shared/expander.h"

#include <QToolButton>

void addExpander(OptionsWindow &window, const QString &caption, const std::function<void()> &options) {
    auto *button = new QToolButton;
    button->setText(caption);
    button->setCheckable(true);
    button->setAutoRaise(true);
    button->setArrowType(Qt::RightArrow);
    button->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
    window.placeOption({}, button, {[] {}}); // it waits for no button
    QGroupBox *box = window.group({}, options);
    box->hide();
    QObject::connect(button, &QToolButton::toggled, box, [=](bool open) {
        button->setArrowType(open ? Qt::DownArrow : Qt::RightArrow);
        box->setVisible(open);
    });
}
