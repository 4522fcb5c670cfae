// Options that stay folded away until their caption is clicked.
#pragma once

#include "windows/optionswindow.h"

void addExpander(OptionsWindow &window, const QString &caption, const std::function<void()> &options);
