// Shows one graph of Plot > Graphics basket, or all of them over each other.
#pragma once

#include "windows/analysiswindow.h"

namespace plots {

class TbasketmergeForm : public AnalysisWindow {
public:
    TbasketmergeForm();

    void showOne(const grcontext &entry);
    void showAll(const std::vector<grcontext> &basket);

private:
    void execute() override {} // opened from the basket only

    GraphView *PaintBox1;
};

} // namespace plots
