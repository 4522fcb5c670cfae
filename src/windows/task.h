// Long work in the background. A task owns what it works on and never touches a window: the window
// looks now and then how far it is, and takes the result.
#pragma once

#include "numerics/context.h"
#include "windows/workspace.h"

#include <atomic>

class Task : public num::Context {
public:
    explicit Task(Workspace::Loan generators) : loan(std::move(generators)) {}

    // The work's side.
    bool stopAsked() const override { return stop; }
    void progress(double fraction) override { done = (part + fraction) / parts; }
    void beginPart(int number, int of) { // from 1: progress counts within this part of the work from now on
        part = number - 1;
        parts = of;
    }
    num::Random &random() { return loan.generators.random; }
    num::ClockRandom &clockRandom() { return loan.generators.clock; }

    // The window's side.
    void askToStop() { stop = true; }
    double fractionDone() const { return done; }
    const Workspace::Loan &generators() const { return loan; }

private:
    Workspace::Loan loan;
    std::atomic<bool> stop = false;
    std::atomic<double> done = 0;
    int part = 0, parts = 1;
};
