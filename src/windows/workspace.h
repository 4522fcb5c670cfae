// What all windows of the running program work on.
#pragma once

#include "document/document.h"
#include "numerics/resampling/random.h"

#include <functional>

struct GraphServices;
struct grcontext;

class Workspace {
public:
    Workspace();
    ~Workspace();
    Workspace(const Workspace &) = delete;

    Document document;
    std::function<void(const grcontext &)> putInBasket; // set by the graphics basket
    GraphServices graphServices();

    // A computation takes the generators and gives them back where it left them. One that starts
    // while they are out gets branches of their sequences.
    struct Loan {
        num::Generators generators;
        bool branched = false;
    };
    Loan borrowGenerators();
    void giveBack(const Loan &loan);

private:
    num::Generators generators;
    bool lent = false;
};

Workspace &workspace(); // the one that exists
