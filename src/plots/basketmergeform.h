#pragma once

#include "windows/analysiswindow.h"

// Shows one graph of the basket, or all of them over each other.
class TbasketmergeForm : public AnalysisWindow {
public:
    TbasketmergeForm();

    void showOne(const grcontext &entry);
    void showAll(const std::vector<grcontext> &basket);

private:
    void execute() override {} // opened from the basket only

    GraphView *PaintBox1;
};
