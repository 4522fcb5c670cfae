// The window of Stratigraphy > Stratigraphic chart.
#pragma once

#include "document/stratchart.h"
#include "windows/optionswindow.h"
#include "windows/readcolumns.h"

class ChangeNotice;
class QHBoxLayout;
class OneLineLabel;

namespace stratigraphy {

class ChartView;
class Tspanel;

// Shows and edits the document's chart. It exists as long as the program.
class TstratchartForm : public OptionsWindow {
public:
    TstratchartForm();
    void execute(); // the chart gets the selected columns

private:
    QLayout *makeTopBar();
    void addgraph();
    void editPanel(int index, const StratPanel &panel);
    void movePanel(int index, int by);
    void deletePanel(int index);
    void zoom(double factor);
    void saveAs();

    using Edit = std::function<void(StratChart &)>;
    Effect changes(Edit edit);
    void change(const Edit &edit); // nothing changes when it throws a Refusal
    void restore();                // after a file was opened
    void showOn(Tcolumns columns);
    void refresh();
    void showSettings();
    void showPanels();
    void complain();

    StratChart chart; // as shown
    ReadColumns read; // the last selection, which gave its document's chart these columns:
    std::shared_ptr<const Tcolumns> columnsRead;
    bool complained = false; // about them

    CountField *heightEdit;
    NumberField *bottomlevelEdit, *toplevelEdit;
    QCheckBox *depthCheck;
    QSpinBox *leveltickSpinBox;
    Choice<QString> *FontNamePicker1;
    QDoubleSpinBox *FontSizePicker1;
    Choice<int> *format;
    bool formatChosen = false;
    ChartView *view;
    ChangeNotice *changeNotice;
    OneLineLabel *rowsLabel; // the panels name the columns
    QHBoxLayout *panelRow;
    QList<Tspanel *> graphs;
};

} // namespace stratigraphy
