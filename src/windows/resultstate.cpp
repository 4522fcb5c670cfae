#include "windows/resultstate.h"

void ResultState::offer(Data read) {
    offered = std::move(read);
    isNew = true;
    isUnread = false;
}

bool ResultState::offerAgain() { return isNew = offered != nullptr; }

void ResultState::change(Kind kind, const Former &former) {
    const bool stays = kind == Kind::Method || (isEmptied() && kind != Kind::Field);
    goesBack = stays ? std::nullopt : std::optional(former);
}

void ResultState::start(const Settings &with, int part) {
    input = data();
    computedPart = part;
    used = with;
    isNew = false;
    computes = true;
}

void ResultState::accept(const Settings &now) {
    renewNotices(shown == input ? computedPart : 0);
    shown = input;
    if (offered == input) offered.reset();
    current = Results::Standing;
    madeWith.insert(used);
    accepted = now;
}

void ResultState::complete(const Settings &now) {
    for (const auto &[option, setting] : now.asKeyValueRange())
        if (used.contains(option) && setting.value != accepted[option].value) madeWith[option] = setting;
    goesBack.reset();
}

void ResultState::empty() {
    current = Results::Emptied;
    onResults.clear();
    onViews.clear();
}

ResultState::Failure ResultState::fail(const Settings &now) {
    const bool empties = std::ranges::any_of(madeWith.keys(), [&](int option) {
        return madeWith[option].isMethod && madeWith[option].value != now[option].value;
    });
    if (empties) empty();
    return {std::exchange(goesBack, std::nullopt), empties};
}

void ResultState::renewNotices(int renewed) {
    part = renewed;
    onResults.remove(part);
    if (part == 0) {
        onResults.clear();
        onViews.clear();
        rolesInResults.reset();
    }
}

QStringList ResultState::notices() const {
    if (isEmptied()) return {};
    QStringList lines = shown ? shown->notices : QStringList();
    for (const QStringList &some : onResults) lines.append(some);
    if ((isRefused() || isUnread) && current == Results::Standing)
        lines.append("These are still the results of the former selection");
    else if (shown && !shown->columns.areUnchanged())
        lines.append(sheetHasChanged);
    lines.removeDuplicates();
    return lines;
}

QString ResultState::roles() const {
    if (isEmptied() || !shown) return {};
    const auto &[columns, remark] = rolesInResults ? *rolesInResults : shown->roles;
    return rolesLine(columns, remark, shown->columns);
}

QStringList ResultState::outdated(const Settings &now, const QWidget *view) const {
    QStringList words;
    if (current == Results::Standing && !withoutResult.value(view))
        for (const auto &[option, made] : madeWith.asKeyValueRange())
            if (const Setting set = now[option]; made.waits && !set.isOff && set.value != made.value
                                                 && (set.views.isEmpty() || set.views.contains(view)))
                words.append(made.words);
    words.removeAll(QString()); // a radio button that wasn't chosen
    return words;
}
