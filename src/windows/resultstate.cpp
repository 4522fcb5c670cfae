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
    computedPart = 0;
    isNew = false;
    accept(methods);
}

void ResultState::change(Kind kind, const Former &former) {
    const bool stays = kind == Kind::Method || (isEmptied() && kind != Kind::Field);
    goesBack = stays ? std::nullopt : std::optional(former);
}

void ResultState::start(int part) {
    input = data();
    computedPart = part;
    isNew = false;
    computes = true;
}

void ResultState::accept(const QVariantList &methods) {
    renewNotices(shown == input ? computedPart : 0);
    shown = input;
    offered.reset();
    current = Results::Standing;
    acceptedMethods = methods;
}

void ResultState::complete(const QVariantList &methods) {
    acceptedMethods = methods;
    goesBack.reset();
}

void ResultState::empty() {
    current = Results::Emptied;
    onResults.clear();
}

ResultState::Failure ResultState::fail(const QVariantList &methods) {
    const bool empties = acceptedMethods && *acceptedMethods != methods;
    if (empties) empty();
    return {std::exchange(goesBack, std::nullopt), empties};
}

void ResultState::renewNotices(int renewed) {
    part = renewed;
    part == 0 ? onResults.clear() : static_cast<void>(onResults.remove(part));
}

QStringList ResultState::notices() const {
    if (isEmptied()) return {};
    QStringList lines = shown ? shown->notices : QStringList();
    for (const QStringList &some : onResults) lines.append(some);
    lines.removeDuplicates();
    return lines;
}
