/*
 * Gives access to the one workspace, which must exist before workspace() is called, and lends its
 * generators. The first loan carries the main sequence, which giveBack stores again.
 */
#include "windows/workspace.h"

#include "graphics/graphview.h"

static Workspace *existing = nullptr;

Workspace::Workspace() { existing = this; }
Workspace::~Workspace() { existing = nullptr; }

Workspace &workspace() { return *existing; }

GraphServices Workspace::graphServices() {
    GraphServices services;
    // Image numbers count from 1.
    services.symbolimages = [this](int number) { return document.state().images[number - 1].image; };
    services.putInBasket = [this](const grcontext &graph) {
        if (putInBasket) putInBasket(graph);
    };
    return services;
}

Workspace::Loan Workspace::borrowGenerators() {
    if (lent) return {{generators.random.branch(), generators.clock.branch()}, true};
    lent = true;
    return {generators, false};
}

void Workspace::giveBack(const Loan &loan) {
    // A branch leaves the main sequence and its loan as they are.
    if (loan.branched) return;
    generators = loan.generators;
    lent = false;
}
