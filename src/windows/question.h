// A whole number, asked for before a computation: in a window's `read`, as part of its data.
#pragma once

#include <QString>

#include <optional>

// Nothing when the answer is cancelled or empty, and after an error box when it is no whole number.
std::optional<int> askInteger(const QString &title, const QString &label);
