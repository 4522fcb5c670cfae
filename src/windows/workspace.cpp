#include "windows/workspace.h"

static Workspace *existing = nullptr;

Workspace::Workspace() { existing = this; }
Workspace::~Workspace() { existing = nullptr; }

Workspace &workspace() { return *existing; }

Workspace::Loan Workspace::borrowGenerators() {
    if (lent) return {{generators.random.branch(), generators.clock.branch()}, true};
    lent = true;
    return {generators, false};
}

void Workspace::giveBack(const Loan &loan) {
    if (loan.branched) return;
    generators = loan.generators;
    lent = false;
}
