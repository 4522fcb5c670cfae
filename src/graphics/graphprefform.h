// The "Graph preferences" window of a graph: its settings, its viewport, its size, and where its picture
// goes.
#pragma once

#include "graphics/graphview.h"

#include <vector>

class QComboBox;
class QGridLayout;

class TgraphprefForm : public QWidget {
    Q_OBJECT

public:
    explicit TgraphprefForm(GraphView &view);
    ~TgraphprefForm() override;

    void init();  // shows the graph's settings
    void leave(); // is gone then, or when its dialog has closed

private:
    // Each adds a control to the current group and binds it to the graph.
    void group(QWidget *column, const QString &caption);
    void place(const QString &label, QWidget *control);
    void check(const QString &caption, const std::function<bool()> &read, std::function<void(bool)> write);
    void check(const QString &caption, bool grcontext::*field);
    void spin(const QString &label, double lowest, double highest, int decimals, std::function<double()> read,
              std::function<void(double)> write);
    void text(const QString &label, QString grcontext::*field);
    void number(const QString &label, double grcontext::*field);
    void button(const QString &caption, void (TgraphprefForm::*action)());

    // While it asks or reports, the graph may begin anew.
    void inDialog(const std::function<void()> &action);

    void addAppearance(QWidget *column);
    void addViewport(QWidget *column);
    void addAxes(QWidget *column);
    void addSize(QWidget *column);
    void addColorMap(QWidget *column);
    void addExport(QWidget *column);

    void equalaxes();
    void saveas();
    void addtobasket();

    GraphView &view;
    grcontext &g;
    QGridLayout *controls = nullptr; // of the current group
    QComboBox *exportformat = nullptr;
    bool formatchosen = false;
    bool dialogOpen = false, leaving = false;
    std::vector<std::function<void()>> loaders;
};
