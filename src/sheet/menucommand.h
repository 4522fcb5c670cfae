// A command of the menu bar, one row of the program's menu table.
#pragma once

#include <functional>

class TmainForm;

using MenuAction = std::function<void(TmainForm &)>;

struct MenuCommand {
    const char *menu, *submenu, *caption, *shortcut;
    const char *name; // no other has it: a folder's commands.cpp gives the command its window by it
    MenuAction action = nullptr; // without one the command is greyed
};
