/*
 * Turns what an action throws into text, and shows the text in an error box unless it is empty.
 */
#include "dialogs/guard.h"

#include "dialogs/dialogs.h"

#include <stdexcept>

QString failureOf(const std::function<void()> &action) {
    try {
        action();
        return {};
    } catch (const Refusal &refusal) {
        return refusal.message;
    } catch (const std::bad_alloc &) {
        return "Not enough memory";
    } catch (const std::length_error &) {
        // Must stand before std::exception, its base class, which would catch it first.
        return "Not enough memory";
    } catch (const std::exception &error) {
        return QString("Unexpected error: ") + error.what();
    }
}

bool guarded(const std::function<void()> &action) {
    const QString failure = failureOf(action);
    if (!failure.isEmpty()) dialogs().error(failure);
    return failure.isEmpty();
}
