// The long computations of this menu go on with a default when a field can't be used.
#pragma once

#include "dialogs/dialogs.h"
#include "windows/typedoptions.h"

namespace stratigraphy {

template <class T> T typedOrDefault(const TypedField<T> *field, const QString &name, int otherwise) {
    if (const std::optional<T> value = field->typed()) return *value;
    dialogs().warning("Invalid " + name + ", using " + QString::number(otherwise));
    return otherwise;
}

} // namespace stratigraphy
