// What a long routine asks and tells whoever runs it.
#pragma once

#include <string>
#include <string_view>

namespace num {

class Context {
public:
    virtual ~Context() = default;

    virtual bool stopAsked() const { return false; }
    virtual void progress(double /*fraction*/) {}

    // The first failure is kept; whoever runs the routine shows it once, after the work.
    void fail(std::string_view message) {
        if (text.empty()) text = message;
    }
    bool failed() const { return !text.empty(); }
    const std::string &message() const { return text; }

private:
    std::string text;
};

} // namespace num
