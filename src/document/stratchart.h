// The settings of the stratigraphic chart as the document keeps them, and the native file with it.
#pragma once

#include <QList>
#include <QString>

struct StratPanel {
    QString width, title; // as typed
    int depth = 0;        // positions in the panel's choices
    int data = 0, data2 = 0;
    int type = 0;
    bool levels = false, levelsr = false; // "Levels left", "Levels right"

    bool operator==(const StratPanel &) const = default;
};

struct StratChart {
    int chartheight = 0;
    double bottomlevel = 0, toplevel = 0;
    bool depthaxis = false;
    QString fontname;
    double fontsize = 0;
    int leveltick = 0;
    QList<StratPanel> panels; // empty: no chart has been made

    bool operator==(const StratChart &) const = default;
};
