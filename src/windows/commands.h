// How a folder of analyses offers its windows to the main window.
#pragma once

#include "windows/window.h"

#include <string_view>

struct WindowCommand {
    std::string_view name; // of its line in the menu table
    void (*open)(QObject &mainForm);
    void (*start)(QObject &mainForm) = nullptr; // for a window that exists as long as the program
};
using WindowCommands = QList<WindowCommand>;

// Opens the window, or has the open one read the selection again.
template <class Form> void opens(QObject &mainForm) { getform<Form>(mainForm).execute(); }

template <class Form> void starts(QObject &mainForm) { openform<Form>(mainForm); }
