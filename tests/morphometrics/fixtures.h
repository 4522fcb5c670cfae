// gorillas.txt, macaques.txt and vertebrae.txt are gorf.dat, macm.dat and 15 outlines of mice, from R's
// shapes.
#pragma once

#include "harness/darv.h"

#include <gtest/gtest.h>

#include <cmath>

// To four or five digits.
#define EXPECT_CELL(window, row, column, expected)                                                           \
    EXPECT_NEAR((window).cell(row, column).toDouble(), expected, 1e-4 * std::abs(expected))

inline std::vector<grobject> itemsOf(const grcontext &g, otype kind) {
    std::vector<grobject> items = g.grobjects;
    std::erase_if(items, [kind](const grobject &item) { return item.otyp != kind; });
    return items;
}

inline QStringList fitProcrustes(Darv &darv, const QStringList &options = {}) {
    OpenWindow fit = darv.choose("Transform", "Landmarks", "Procrustes (2D+3D)");
    for (const QString &option : options) fit.set(option, true);
    fit.press("OK");
    EXPECT_FALSE(fit.isShown());
    return darv.messages();
}
