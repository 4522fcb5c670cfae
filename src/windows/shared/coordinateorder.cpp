#include "windows/shared/coordinateorder.h"

#include "document/wording.h"

#include <QRegularExpression>

#include <cmath>

// The short forms count only as words of their own: in "siteLat" and "lng_dd", not in "plate" or "colony".
static bool says(const QString &column, const QString &anywhere, const QString &asWords) {
    static const QRegularExpression betweenWords("[^\\pL]+|(?<=\\p{Ll})(?=\\p{Lu})");
    const QRegularExpression name(anywhere + "|\\b(" + asWords + ")\\b",
                                  QRegularExpression::CaseInsensitiveOption
                                      | QRegularExpression::UseUnicodePropertiesOption);
    return QString(column).replace(betweenWords, " ").contains(name);
}

static bool isLatitude(const QString &column) {
    return says(column, "latt?itud|breite|bredde", "(pala?eo)?lat");
}

static bool isLongitude(const QString &column) {
    return says(column, "longt?itud|länge|lengde|længde", "(pala?eo)?(long?|lng)");
}

static bool reachesBeyondPoles(const num::TarrayDD &places, int column) {
    return std::ranges::any_of(places.column(column), [](double angle) {
        return std::abs(angle) > 90 && std::abs(angle) <= 360; // else it is a slip, or stands for no value
    });
}

QString longitudeFirst(const QStringList &colnames, const num::TarrayDD &places, int columnsOfEach) {
    if (colnames.size() < 2 * columnsOfEach) return {};
    const QString &first = colnames[0], &second = colnames[columnsOfEach];
    if (isLongitude(first) && isLatitude(second))
        return "The columns seem to be longitude and latitude, but are read as latitude and longitude";
    if (isLatitude(first) || isLongitude(second) || !reachesBeyondPoles(places, 1)
        || reachesBeyondPoles(places, 1 + columnsOfEach))
        return {};
    return named(first) + " has values beyond 90, as longitudes do, but is read as latitude";
}
