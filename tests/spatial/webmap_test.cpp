/*
 * Tests the web map without the internet: addresses point to a dead port, or to a small tile
 * server that runs inside the test. Because server and map share one thread, the waits have to run
 * the event loop. Pictures copied from the window show which tiles, markers and areas are drawn,
 * and the content of the map widget shows how rows became markers and paths. The tile cache is a
 * temporary folder, shared by the tests of one run.
 */
#include "harness/darv.h"
#include "spatial/maps/clippedpath.h"
#include "spatial/maps/webmap.h"
#include "windows/readcolumns.h"

#include <QApplication>
#include <QBuffer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QTest>
#include <QToolTip>

#include <gtest/gtest.h>

using namespace spatial;

namespace {

// Requests to this port are refused at once as long as nothing listens there, so a missing network
// does not mean waiting for a timeout.
const QUrl nobody("http://127.0.0.1:1");

// No test of this folder reaches the services, or the user's cache.
class Offline : public testing::Environment {
    void SetUp() override {
        // The variable has to be set before a test first asks for the cache folder.
        qputenv("XDG_CACHE_HOME", cache.emplace().path().toUtf8());
        MapTiles::useServer(nobody);
    }
    void TearDown() override { cache.reset(); }

    // Optional, so that the folder is made when the tests start and removed when they end, and not
    // during static construction and destruction.
    std::optional<QTemporaryDir> cache;
};
// Registering during static initialization puts the setup before the first test. GoogleTest owns
// the object and deletes it.
const auto *const offline = testing::AddGlobalTestEnvironment(new Offline);

// Answers every request with a yellow tile.
class TileServer : QTcpServer {
public:
    TileServer() {
        // No port is given, so the system picks a free one; it can be read only after listening
        // has begun.
        listen(QHostAddress::LocalHost);
        MapTiles::useServer(QUrl(QString("http://127.0.0.1:%1").arg(serverPort())));
        connect(this, &QTcpServer::newConnection, [this] {
            QTcpSocket *socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, [this, socket] { answer(*socket); });
        });
    }
    ~TileServer() override { MapTiles::useServer(nobody); }

    QStringList requests;
    bool damaged = false;

private:
    void answer(QTcpSocket &socket) {
        // A request may arrive in pieces. Peeking leaves them in the buffer until the blank line
        // that ends the headers is there, which must be within 4096 bytes.
        if (!socket.peek(4096).endsWith("\r\n\r\n")) return;
        requests << socket.readAll();
        QImage tile(256, 256, QImage::Format_RGB32);
        tile.fill(Qt::yellow);
        QBuffer png;
        tile.save(&png, "PNG");
        // The status and the length stay those of a success, so the content alone shows that this
        // is no picture.
        if (damaged) png.buffer() = "<html>Please log in</html>";
        // The age and the date allow the tile to be cached. The C locale keeps the English names
        // of days and months that HTTP demands.
        socket.write(
            "HTTP/1.1 200 OK\r\nCache-Control: max-age=600\r\nDate: "
            + QLocale::c().toString(QDateTime::currentDateTimeUtc(), "ddd, dd MMM yyyy hh:mm:ss").toUtf8()
            + " GMT\r\nContent-Length: " + QByteArray::number(png.size()) + "\r\n\r\n" + png.data());
    }
};

bool getsAllTiles(OpenWindow &window) {
    return QTest::qWaitFor(
        [&window] {
            const QImage picture = window.copyImage();
            // Samples a sparse lattice of pixels and leaves out the lowest 60 rows. A missing tile
            // shows the blue value 246 of the ground, whereas yellow has 0.
            for (int y = 0; y < picture.height() - 60; y += 61)
                for (int x = 0; x < picture.width(); x += 31)
                    if (qBlue(picture.pixel(x, y)) == 246) return false; // the ground of the graticule
            return picture.pixelColor(5, 5) == Qt::yellow;
        },
        60'000);
}

TEST(WebMap, FetchesVisibleTilesOnceAndOnlyWhenUsed) {
    TileServer server;
    // The second round starts a new program state with the cache of the first, and so must need no
    // request at all.
    for (const bool cached : {false, true}) {
        Darv darv;
        darv.type("Lat\tLon\n59.91\t10.75\n");
        QTest::qWait(20);
        EXPECT_TRUE(server.requests.isEmpty());
        OpenWindow window = darv.choose("Geometry", "Google Maps");
        ASSERT_TRUE(getsAllTiles(window));
        if (cached) {
            EXPECT_TRUE(server.requests.isEmpty());
            break;
        }
        EXPECT_LE(server.requests.size(), 16);
        // At zoom 10 the world is 1024 tiles wide: (10.75 + 180) / 360 * 1024 = 542.6, hence
        // column 542.
        EXPECT_EQ(server.requests.filter("GET /10/542/297.png").size(), 1); // Oslo
        EXPECT_EQ(server.requests.filter("User-Agent: Darv/", Qt::CaseInsensitive), server.requests);

        window.set("Terrain", true);
        for (int step = 0; step < 6; ++step) QTest::keyClick(window->findChild<WebMap *>(), Qt::Key_Plus);
        ASSERT_TRUE(getsAllTiles(window));
        // This address has the row before the column. Finding it once also shows that redrawing
        // does not fetch it again.
        EXPECT_EQ(server.requests.filter("/terrain_3857/default/g/13/2383/4340.jpg").size(), 1);
        server.requests.clear();
    }
}

TEST(WebMap, KeepsNoTileThatIsNoPicture) {
    TileServer server;
    const QUrl address("http://tiles.example/3/1/2.png");
    // The damaged answer comes first: had it been cached, the second round would fail too,
    // although the server then sends a proper tile.
    for (const bool damaged : {true, false}) {
        server.damaged = damaged;
        MapTiles tiles;
        tiles.want({address});
        ASSERT_TRUE(
            QTest::qWaitFor([&] { return tiles.failed(address) || !tiles.tile(address).isNull(); }, 60'000));
        EXPECT_EQ(tiles.failed(address), damaged);
    }
}

TEST(WebMap, DrawsOnlyThePartOfAPathThatIsInView) {
    const QRectF view(0, 0, 100, 100);
    EXPECT_EQ(clippedPath({{{-1e8, 50}, {50, 50}, {50, 1e8}}}, false, view).boundingRect().toRect(),
              QRect(0, 50, 50, 50));
    // The corners of the triangle are all far outside, yet it covers the view, so the clipped area
    // must be the whole view.
    EXPECT_EQ(clippedPath({{{-1e8, -1e8}, {1e8, -1e8}, {0, 1e8}}}, true, view).boundingRect().toRect(), view);

    Darv darv;
    darv.type("Lat\tLon\n-30\t-40\n-30\t40\n30\t40\n30\t-40\n");
    OpenWindow window = darv.choose("Geometry", "Google Maps");
    // A set, so two pixels of one colour count once and the order does not matter.
    const auto colors = [&window] { // beside the equator and the meridian
        const QImage picture = window.copyImage();
        return QSet{picture.pixel(picture.rect().center() + QPoint(20, 20)),
                    picture.pixel(picture.rect().center() - QPoint(20, 20))};
    };
    const auto ground = colors();
    window.set("Polygons", true);
    const auto filled = colors();
    EXPECT_NE(filled, ground);
    // Now the edges lie far outside the picture. The area must still be filled, and lines alone
    // must leave the ground bare.
    for (int step = 0; step < 18; ++step) QTest::keyClick(window->findChild<WebMap *>(), Qt::Key_Plus);
    EXPECT_EQ(colors(), filled);
    window.set("Lines", true);
    EXPECT_EQ(colors(), ground);
}

TEST(WebMap, WorksWithoutANetworkAndAcrossTheDateLine) {
    Darv darv;
    darv.type("@\tLat\tLon\n<b>Suva\t-18.1\t178.4\nApia\t-13.8\t-171.8\nNowhere\t91\t0\nUnknown\t5\t\n");
    OpenWindow window = darv.choose("Geometry", "Google Maps");
    auto &map = *window->findChild<WebMap *>();
    // Latitude 91 and the missing longitude are left out.
    ASSERT_EQ(map.content().markers.size(), 2);
    EXPECT_TRUE(QTest::qWaitFor([&map] { return !map.note().isEmpty(); }, 60'000));
    EXPECT_TRUE(darv.messages().isEmpty());

    const QPoint suva = map.pixelOf({-18.1, 178.4}).toPoint(), apia = map.pixelOf({-13.8, -171.8}).toPoint();
    // The places are 9.8 degrees apart across the date line. A map that took the long way round
    // would show them at opposite ends, with Apia on the left.
    EXPECT_TRUE(map.rect().contains(QRect(suva, apia).normalized()));
    EXPECT_GT(apia.x() - suva.x(), map.width() / 3);
    EXPECT_EQ(window.copyImage().pixelColor(suva), Qt::black);

    QHelpEvent help(QEvent::ToolTip, suva, map.mapToGlobal(suva));
    QApplication::sendEvent(&map, &help);
    EXPECT_TRUE(QToolTip::text().contains("&lt;b&gt;Suva"));
    QToolTip::hideText();

    // Dragging brings Suva to where Apia was, and the double click there must keep the place under
    // the pointer. Switching the labels on must not reset the view.
    QTest::mousePress(&map, Qt::LeftButton, {}, suva);
    QTest::mouseMove(&map, apia);
    QTest::mouseRelease(&map, Qt::LeftButton, {}, apia);
    QTest::mouseDClick(&map, Qt::LeftButton, {}, apia);
    window.set("Point labels", true);
    EXPECT_LT(QLineF(map.pixelOf({-18.1, 178.4}), apia).length(), 2);
}

TEST(WebMap, LabelsHideNoMarker) {
    Darv darv;
    // The far point keeps the scale small, so that the long label beside the western marker would
    // reach the eastern one.
    darv.type("@\tLat\tLon\nEast\t0\t2\nA long name in the west\t0\t0\nFar\t40\t0\n");
    OpenWindow window = darv.choose("Geometry", "Google Maps");
    window.set("Point labels", true);
    const QPoint east = window->findChild<WebMap *>()->pixelOf({0, 2}).toPoint();
    EXPECT_EQ(window.copyImage().pixelColor(east), Qt::black);
}

TEST(WebMap, JoinsTheRowsOfEachGroup) {
    Darv darv;
    darv.type("Area:Group\tLat\tLon\na\t1\t1\nb\t5\t5\na\t2\t1\n?\t9\t9\nb\t6\t5\na\t90\t2\n");
    OpenWindow window = darv.choose("Geometry", "Google Maps");
    const MapContent &content = window->findChild<WebMap *>()->content();
    window.set("Polygons", true);
    ASSERT_EQ(content.paths.size(), 1);
    // Group a has three places, the pole included, though its rows are not adjacent. Group b has
    // two, too few for a polygon but enough for a line, and the row without a group joins neither.
    EXPECT_EQ(content.paths[0].places.size(), 3);
    EXPECT_TRUE(content.markers.isEmpty());
    window.set("Lines", true);
    EXPECT_EQ(content.paths.size(), 2);
    EXPECT_EQ(window.roles(), "latitude: Lat, longitude: Lon, groups: Area");

    darv.selectColumns({"Lat"});
    window.set("Points", true);
    EXPECT_TRUE(content.markers.isEmpty() && content.paths.isEmpty());
    EXPECT_EQ(window.roles(), "");

    // Longitude before latitude draws a note, as the columns are taken by their order.
    darv.type("long\tlat\n8.5\t47.4\n");
    darv.choose("Geometry", "Google Maps");
    EXPECT_EQ(window.notes().size(), 1);
    darv.type("lat\tlong\n47.4\t8.5\n");
    darv.choose("Geometry", "Google Maps");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST(WebMap, SaysThatTheSheetHasChangedSince) {
    Darv darv;
    darv.type("Lat\tLon\n1\t1\n5\t5\n");
    OpenWindow window = darv.choose("Geometry", "Google Maps");
    EXPECT_EQ(window.notes(), QStringList());
    darv.document().editCell(firstDataRow, firstDataColumn, "2");
    EXPECT_EQ(window.notes(), QStringList{sheetHasChanged});
    darv.choose("Geometry", "Google Maps");
    EXPECT_EQ(window.notes(), QStringList());
}

} // namespace
