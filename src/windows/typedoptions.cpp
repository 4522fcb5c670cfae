/*
 * Reads numbers from line edits: typed parses the text, value turns a failure into a Refusal, and
 * setValue keeps the exact number behind what it shows.
 */
#include "windows/typedoptions.h"

#include "dialogs/guard.h"
#include "document/numbertext.h"

Items<int> numberedItems(const QStringList &names) {
    Items<int> items;
    for (int k = 1; k <= names.size(); ++k) items.emplace_back(names[k - 1], k);
    return items;
}

template <class T> std::optional<T> TypedField<T>::typed() const {
    std::optional<T> number;
    // An untouched text gives the number that was set, with the digits it doesn't show.
    if (written && written->first == text())
        number = written->second;
    else if constexpr (std::is_integral_v<T>)
        number = readInteger(text().trimmed());
    else
        number = readNumber(text().trimmed());
    return number && *number >= lowest && *number <= highest ? number : std::nullopt;
}

template <class T> T TypedField<T>::value() const {
    if (const auto number = typed()) return *number;
    throw Refusal{complaint};
}

template <class T> void TypedField<T>::setValue(T value, int digits) {
    setText(generalNumber(value, digits));
    home(window()->focusWidget() == this); // what is typed next takes the place of the number
    written.emplace(text(), value);
}

// The bodies are in this file only, so each type in use needs its line here.
template class TypedField<int>;
template class TypedField<double>;
