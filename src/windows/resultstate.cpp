#include "windows/resultstate.h"

void ResultState::offer(Data read) {
    offered = std::move(read);
    isNew = true;
}

bool ResultState::offerAgain() {
    if (!isEmptied()) offered.reset();
    return isNew = offered != nullptr;
}

void ResultState::keep(const QVariantList &methods) {
    input = data();
    isNew = false;
    accept(methods);
}

void ResultState::change(Kind kind, const Former &former) {
    const bool stays = kind == Kind::Method || (isEmptied() && kind != Kind::Field);
    goesBack = stays ? std::nullopt : std::optional(former);
}

void ResultState::start() {
    input = data();
    isNew = false;
    computes = true;
}

void ResultState::accept(const QVariantList &methods) {
    shown = input;
    offered.reset();
    current = Results::Standing;
    acceptedMethods = methods;
}

void ResultState::complete(const QVariantList &methods) {
    acceptedMethods = methods;
    goesBack.reset();
}

ResultState::Failure ResultState::fail(const QVariantList &methods) {
    const bool empties = acceptedMethods && *acceptedMethods != methods;
    if (empties) empty();
    return {std::exchange(goesBack, std::nullopt), empties};
}
