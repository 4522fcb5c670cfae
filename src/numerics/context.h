// What a long routine asks and tells whoever runs it.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace num {

class Context {
public:
    virtual ~Context() = default;

    virtual bool stopAsked() const { return false; }
    virtual void progress(double /*fraction*/) {}

    // There is no result then. The first failure is kept; whoever runs the routine shows it once, after the
    // work.
    void fail(std::string_view message) {
        if (text.empty()) text = message;
    }
    bool failed() const { return !text.empty(); }
    const std::string &message() const { return text; }

    // What the user should know beside the result; each is shown once. Neither this nor `fail` is for threads
    // that the routine starts itself.
    void notice(std::string_view message) {
        if (std::ranges::find(noticed, message) == noticed.end()) noticed.emplace_back(message);
    }
    const std::vector<std::string> &notices() const { return noticed; }
    void takeNotices(const Context &part) {
        for (const std::string &message : part.noticed) notice(message);
    }

private:
    std::string text;
    std::vector<std::string> noticed;
};

} // namespace num
