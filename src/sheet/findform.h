// The windows of Edit > Find and Edit > Replace. The sheet stays in use meanwhile.
#pragma once

#include "document/search.h"
#include "windows/editwindow.h"

class SheetView;

class FindOptions : public EditWindow {
protected:
    explicit FindOptions(const QString &caption);
    void open(SheetView &grid);
    SearchText wanted(); // kept for the list of earlier ones

    SheetView *grid = nullptr;
    QComboBox *findText;
    QCheckBox *caseCheck, *wholeCheck;
};

class TfindForm : public FindOptions {
public:
    TfindForm();
    void execute(SheetView &grid) { open(grid); }

private:
    void find(Search::Direction direction);

    QCheckBox *closeCheck;
    Search search;
};

class TreplaceForm : public FindOptions {
public:
    TreplaceForm();
    void execute(SheetView &grid) { open(grid); }

private:
    void replace();

    QLineEdit *replaceEdit;
};
