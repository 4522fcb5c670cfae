// The window of Plot > Graphics basket: copies of graphs, kept to look at them again, to lay them over each
// other and to save them.
#pragma once

#include "graphics/graphmodel.h"
#include "windows/window.h"

class QListWidget;

namespace plots {

class TbasketForm : public Window {
public:
    TbasketForm(); // the program has one from its start
    ~TbasketForm() override;

    void execute() { show(); }
    void add(const grcontext &g);

private:
    int selected() const; // -1: none
    void showSelected();
    void showMerged();
    void removeSelected();
    void save();
    void load();

    std::vector<grcontext> basket;
    QListWidget *pictures; // one for each graph
};

} // namespace plots
