// Long work in the background. A task owns what it works on and never touches a window: the window
// looks now and then how far it is, and takes the result.
#pragma once

#include "numerics/context.h"
#include "numerics/resampling/random.h"

#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <utility>

namespace num {

class Task : public Context {
public:
    explicit Task(const Generators &generators = Generators()) : lent(generators) {}

    // The work's side.
    bool stopAsked() const override { return stop; }
    void progress(double fraction) override { done = (part + fraction) / parts; }
    void beginPart(int number, int of) { // from 1: progress counts within this part of the work from now on
        part = number - 1;
        parts = of;
    }
    void report(const std::string &label, std::string text) { // the window's value of that label, meanwhile
        const std::lock_guard lock(reporting);
        reported[label] = std::move(text);
    }
    Random &random() { return lent.random; }
    ClockRandom &clockRandom() { return lent.clock; }

    // The window's side.
    void askToStop() { stop = true; }
    double fractionDone() const { return done; }
    std::map<std::string, std::string> takeReports() {
        const std::lock_guard lock(reporting);
        return std::exchange(reported, {});
    }
    const Generators &generators() const { return lent; }

private:
    Generators lent;
    std::atomic<bool> stop = false;
    std::atomic<double> done = 0;
    int part = 0, parts = 1;
    std::mutex reporting;
    std::map<std::string, std::string> reported;
};

} // namespace num
