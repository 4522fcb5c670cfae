// The long computations of this menu go on with a default when a field can't be used.
#pragma once

#include "dialogs/dialogs.h"
#include "windows/typedoptions.h"

namespace stratigraphy {

template <class T> T typedOrDefault(TypedField<T> *field, const QString &name, int otherwise) {
    if (const std::optional<T> value = field->typed()) return *value;
    dialogs().warning("Invalid " + name + ", using " + QString::number(otherwise));
    field->setValue(otherwise); // as the window tells what its results were made with
    return otherwise;
}

} // namespace stratigraphy
