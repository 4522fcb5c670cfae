#include "windows/question.h"

#include "dialogs/dialogs.h"
#include "document/numbertext.h"

std::optional<int> askInteger(const QString &title, const QString &label) {
    const QString answer = dialogs().input(title, label, {}).value_or(QString()).trimmed();
    if (answer.isEmpty()) return std::nullopt;
    const auto number = readInteger(answer);
    if (!number) dialogs().error("Invalid numerical value");
    return number;
}
