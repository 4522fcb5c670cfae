#pragma once

#include <QLabel>

// A further value at the end of an option's line. It has no label; `name` tells screen readers what it is.
QLabel *valueBeside(QWidget *option, const QString &name = {});
