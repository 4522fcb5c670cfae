// The trees of 225 species in 50 plots on Barro Colorado Island, R's vegan::BCI.
#pragma once

#include "diversity/distinctness.h"
#include "testdata.h"

inline Samples bci(std::size_t plots = 50) {
    std::istringstream file(testText("bci.txt"));
    Samples samples(50);
    std::string name;
    for (Sample &sample : samples)
        if (file >> name) sample.name = QString::fromStdString(name);
    double count;
    for (std::size_t cell = 0; file >> count; ++cell) samples[cell % 50].values.push_back(count);
    samples.resize(plots);
    return samples;
}

// Made up, and the third is not nested.
inline diversity::Classification bciLevels() {
    diversity::Classification levels(3);
    for (int i = 0; i < 225; ++i) {
        levels[0].push_back(i / 2 + 1);
        levels[1].push_back(i / 8 + 1);
        levels[2].push_back(i % 5 + 1);
    }
    return levels;
}
