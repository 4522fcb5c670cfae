// The tab "Semivariogram": the classes of distance with a model that is typed or fitted.
#pragma once

#include "numerics/fitting/semivariogram.h"
#include "windows/analysiswindow.h"

// A member of its window, whose options refer to it. Millions of pairs take a while: the classes are found in
// the background, and the window goes on meanwhile.
class SemivariogramTab {
public:
    SemivariogramTab() = default;
    SemivariogramTab(const SemivariogramTab &) = delete;
    ~SemivariogramTab() { stopSearch(); }

    // Adds the tab to the window, which says when its results are computed with the model.
    void addTo(AnalysisWindow &window, const std::function<bool()> &isInput = {});

    // Starts anew with ten classes and the starting model of the chosen shape.
    using Source = std::function<num::Semivariogram(int numbins, num::Context &context)>;
    void setSource(Source findClasses);
    const num::VariogramModel &model();      // waits for it
    bool isGuess() const { return guessed; } // neither typed nor fitted yet

private:
    NumberField *addParameter(AnalysisWindow &window, const QString &label, double &parameter,
                              const std::function<bool()> &isInput);
    void showModel(int digits);
    void search(std::function<void()> show);
    void stopSearch();
    void finishSearch();
    void changeBins();
    void optimize();
    void semiplot();

    struct Search {
        num::Task task;
        std::future<num::Semivariogram> classes;
        std::function<void()> show;
    };

    Source source;
    std::unique_ptr<Search> running;
    QTimer lookTimer;
    int numbins = 10;
    num::Semivariogram bins;
    num::VariogramModel current;
    bool guessed = true;

    GraphView *graph = nullptr;
    Choice<num::VariogramShape> *modelCombo = nullptr;
    NumberField *nuggetEdit = nullptr, *rangeEdit = nullptr, *scaleEdit = nullptr;
    QLabel *errorLabel = nullptr;
    CountField *binsEdit = nullptr;
    Radios<bool> *countRadios = nullptr;
};
