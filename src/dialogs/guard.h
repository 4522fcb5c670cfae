// No exception ends the program, and the unsaved sheet with it.
#pragma once

#include <QString>

#include <functional>

// Thrown to stop a command or the effect of an option with a message.
struct Refusal {
    QString message;
};

// Runs the action and gives the message for what it throws; nothing when it ended normally.
QString failureOf(const std::function<void()> &action);

// Runs the action, and shows the message in an error box. True when it ended normally.
bool guarded(const std::function<void()> &action);
