// The square pictures of which web maps are made, fetched from their services when they are first looked at.
#pragma once

#include <QCache>
#include <QDeadlineTimer>
#include <QImage>
#include <QObject>
#include <QSet>
#include <QUrl>

class QNetworkAccessManager;
class QNetworkReply;

namespace spatial {

enum class MapType { Road, Satellite, Terrain, Hybrid };

struct TileService {
    QStringList layers; // addresses with {z}, {x} and {y}, from the bottom up
    int lastZoom;
    QString credit;
};
TileService tileService(MapType type);

QUrl tileAddress(QString layer, int zoom, int x, int y);

class MapTiles : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;

    // Every request goes to this host in place of the services.
    static void useServer(const QUrl &server);

    // Fetches those that aren't here yet, and gives up all others that are on their way.
    void want(const QList<QUrl> &addresses);

    QImage tile(const QUrl &address) const; // null until it has arrived
    bool failed(const QUrl &address) const { return failures.contains(address); }

signals:
    void changed();

private:
    void request(const QUrl &address);
    void receive(const QUrl &address, QNetworkReply &reply);

    QNetworkAccessManager *network = nullptr; // made for the first request
    QHash<QUrl, QNetworkReply *> pending;
    QCache<QUrl, QImage> images;
    QSet<QUrl> failures;
    QDeadlineTimer retry; // until then the failures aren't asked for again
};

} // namespace spatial
