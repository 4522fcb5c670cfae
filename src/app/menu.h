// The menu bar, command by command.
#pragma once

#include "sheet/menucommand.h"

#include <QList>

const QList<MenuCommand> &menuCommands();
