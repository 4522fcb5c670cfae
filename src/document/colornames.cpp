#include "document/colornames.h"

#include <QHash>

namespace {

const QHash<Argb, QString> &namesByColor() {
    static const QHash<Argb, QString> names = [] {
        QHash<Argb, QString> result;
        for (const QString &name : colorNames()) {
            const Argb color = QColor(name).rgba();
            if (!result.contains(color)) result.insert(color, name);
        }
        return result;
    }();
    return names;
}

} // namespace

const QStringList &colorNames() {
    static const QStringList names = [] {
        QStringList result = QColor::colorNames();
        result.removeOne("transparent");
        for (QString &name : result) name[0] = name[0].toUpper();
        return result;
    }();
    return names;
}

QString colorName(Argb color) {
    const QString name = namesByColor().value(color);
    return name.isEmpty() ? QStringLiteral("#%1").arg(color, 8, 16, QChar(u'0')).toUpper() : name;
}

std::optional<Argb> colorFromName(const QString &name) {
    if (name.isEmpty() || !QColor::isValidColorName(name)) return std::nullopt;
    return QColor(name).rgba();
}

Argb rowColor(const QString &cell) {
    if (cell.isEmpty() || cell == QLatin1String("Black")) return black;
    return colorFromName(cell).value_or(black);
}
