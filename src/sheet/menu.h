// The program's menus.
#pragma once

#include "sheet/menucommand.h"
#include "windows/commands.h"

// Every command in the order of the menus. The analyses are found by their names; what is left is greyed.
QList<MenuCommand> menuCommands(const WindowCommands &analyses);
