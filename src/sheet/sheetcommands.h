// The menu commands that change the sheet without a window of their own.
#pragma once

#include "document/edit.h"
#include "sheet/menucommand.h"

MenuAction edits(EditResult (*command)(const Sheet &, const Selection &));
// The table that these make is then selected.
MenuAction rearranges(EditResult (*command)(const Sheet &, const Selection &));
MenuAction reshapes(EditResult (*command)(const Sheet &));

// These ask for a number first.
MenuAction inserts(const QString &title, const QString &question,
                   EditResult (*command)(const Sheet &, const Selection &, int));
MenuAction groups(const QString &title, const QString &question, EditResult (*command)(const Sheet &, int));

void removeWhole(TmainForm &mainForm); // the selected rows or columns
