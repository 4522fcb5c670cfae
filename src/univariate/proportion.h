#pragma once

// An observed proportion of n items against a hypothetical one.
struct ProportionTest {
    double z = 0, p = 0;
    double normalLower = 0, normalUpper = 0; // 95% intervals
    double exactLower = 0, exactUpper = 0;
};

// 0 <= observed <= 1, 0 < hypothetical < 1, n >= 2.
ProportionTest testProportion(double observed, int n, double hypothetical);
