/*
 * Builds the addresses of map tiles, fetches the tiles and keeps them in memory. want() takes the
 * full list of tiles now needed, aborts requests for others and starts those that are neither
 * loaded, under way nor failed. Each reply ends in receive(), which moves its address from pending
 * to images or failures and emits changed(), so that the owner can draw again.
 */
#include "spatial/maps/maptiles.h"

#include <QCoreApplication>
#include <QNetworkAccessManager>
#include <QNetworkDiskCache>
#include <QNetworkReply>
#include <QStandardPaths>

namespace spatial {

namespace {

// Shared by all MapTiles objects; while it is empty, requests go to the address as given.
QUrl otherServer;

QNetworkAccessManager *makeNetwork(QObject *parent) {
    auto *network = new QNetworkAccessManager(parent);
    auto *cache = new QNetworkDiskCache(network);
    cache->setCacheDirectory(QStandardPaths::writableLocation(QStandardPaths::CacheLocation) + "/tiles");
    cache->setMaximumCacheSize(100'000'000);
    network->setCache(cache);
    // Without an argument Qt gives up a transfer after 30 seconds without progress; receive() then
    // treats it as failed.
    network->setTransferTimeout();
    return network;
}

} // namespace

TileService tileService(MapType type) {
    const QString eox = "https://tiles.maps.eox.at/wmts/1.0.0/";
    const QString satellite = eox + "s2cloudless_3857/default/g/{z}/{y}/{x}.jpg";
    const QString satelliteCredit = "EOxCloudless https://cloudless.eox.at by EOX IT Services GmbH "
                                    "(Contains modified Copernicus Sentinel data 2016 & 2017)";
    const QString terrainCredit = "Data © OpenStreetMap contributors and others, rendering © EOX";
    switch (type) {
    case MapType::Satellite:
        return {{satellite}, 14, satelliteCredit};
    case MapType::Terrain:
        return {{eox + "terrain_3857/default/g/{z}/{y}/{x}.jpg"}, 13, terrainCredit};
    case MapType::Hybrid:
        return {{satellite, eox + "overlay_bright_3857/default/g/{z}/{y}/{x}.png"},
                14,
                satelliteCredit + "; " + terrainCredit};
    case MapType::Road:
        break;
    }
    return {{"https://tile.openstreetmap.org/{z}/{x}/{y}.png"}, 19, "© OpenStreetMap contributors"};
}

QUrl tileAddress(QString layer, int zoom, int x, int y) {
    // The marks are replaced by name, since services differ in whether x or y comes first.
    return layer.replace("{z}", QString::number(zoom))
        .replace("{x}", QString::number(x))
        .replace("{y}", QString::number(y));
}

void MapTiles::useServer(const QUrl &server) { otherServer = server; }

void MapTiles::want(const QList<QUrl> &addresses) {
    // Each failure sets the deadline anew for all of them, so they are forgotten together. A new
    // timer counts as expired, when there are no failures yet.
    if (retry.hasExpired()) failures.clear();
    // Each image costs 1, so the limit is a number of tiles: 40 addresses raise Qt's default of
    // 100 to 120. With less room than one view needs, tiles would push each other out and be
    // fetched again and again.
    images.setMaxCost(std::max(images.maxCost(), 3 * addresses.size()));
    // keys() is a copy, so entries can be removed in the loop. take() must come before abort(),
    // which emits finished at once: receive() then finds the address gone and doesn't record a
    // failure.
    for (const QUrl &address : pending.keys())
        if (!addresses.contains(address)) pending.take(address)->abort();
    for (const QUrl &address : addresses)
        if (!images.contains(address) && !pending.contains(address) && !failed(address)) request(address);
}

QImage MapTiles::tile(const QUrl &address) const {
    const QImage *image = images.object(address);
    return image ? *image : QImage();
}

void MapTiles::request(const QUrl &address) {
    if (!network) network = makeNetwork(this);
    // Only the path moves to the other server; pending, images and failures keep the original
    // address as their key.
    QNetworkRequest request(otherServer.isEmpty() ? address : otherServer.resolved(QUrl(address.path())));
    request.setHeader(QNetworkRequest::UserAgentHeader, "Darv/" + QCoreApplication::applicationVersion());
    QNetworkReply *reply = pending[address] = network->get(request);
    connect(reply, &QNetworkReply::finished, this, [this, address, reply] { receive(address, *reply); });
}

void MapTiles::receive(const QUrl &address, QNetworkReply &reply) {
    // Deleted later because this runs within the reply's own signal, and before the return below
    // so that abandoned replies go too.
    reply.deleteLater();
    if (pending.value(address) != &reply) return; // given up
    pending.remove(address);

    QImage image;
    // A reply without an error may still hold something other than a picture, so loading it is
    // part of the test.
    if (reply.error() == QNetworkReply::NoError && image.loadFromData(reply.readAll())) {
        images.insert(address, new QImage(image));
    } else {
        // Left in the disk cache, it could answer the next attempt as well.
        network->cache()->remove(reply.url()); // a page of a login portal, say
        failures.insert(address);
        retry.setRemainingTime(std::chrono::seconds(30));
    }
    emit changed();
}

} // namespace spatial
