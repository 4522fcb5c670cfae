// Colours as the sheet's colour cells write them: a colour's name, "#AARRGGBB" when it has none.
#pragma once

#include "document/argb.h"

#include <QStringList>

#include <optional>

const QStringList &colorNames(); // as offered in the sheet
QString colorName(Argb color);
std::optional<Argb> colorFromName(const QString &name);
Argb rowColor(const QString &cell); // opaque black for an empty or unknown name
