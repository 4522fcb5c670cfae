#include "graphics/scene/plotbox.h"
#include "graphics/scene/scenecontrols.h"
#include "graphics/valueslider.h"
#include "harness/testdialogs.h"

#include <QTemporaryDir>
#include <QTest>

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace scene3d;

namespace {

void expectNear(const QVector3D &actual, const QVector3D &expected) {
    EXPECT_LT((actual - expected).length(), 0.001) << actual.x() << ' ' << actual.y() << ' ' << actual.z();
}

// From the front, 4 away, a step to the side at the origin is 200 / tan(22.5 degrees) / 4 = 120.7 pixels.
constexpr Camera front{-90, 0, 4};
QImage draw(const Scene &scene, const Camera &camera = front) {
    return Renderer().render(scene, camera, {400, 400}, 1, Quality::Still);
}

bool isReddish(QRgb c) { return qRed(c) > 2 * qBlue(c) && qRed(c) > 2 * qGreen(c); }
bool isBluish(QRgb c) { return qBlue(c) > 2 * qRed(c) && qBlue(c) > 2 * qGreen(c); }

// Two triangles that fill the rectangle between two corners at depth z.
Mesh rectangle(float x1, float y1, float x2, float y2, float z, Argb color) {
    Mesh mesh = gridMesh(2, 2, {{x1, y1, z}, {x1, y2, z}, {x2, y1, z}, {x2, y2, z}}, {});
    mesh.color = color;
    mesh.lit = false;
    return mesh;
}

} // namespace

TEST(Scene, CameraStandsOnASphereAndLightSweepsOverTheZenith) {
    expectNear(Camera{-90, 20, 4}.position(), {0, -1.368F, -3.759F});
    expectNear(Camera{180, 0, 80}.position(), {80, 0, 0});
    expectNear(Camera{180, 90, 80}.position(), {0, -80, 0});
    expectNear(lightFrom(90), {0, -1, 0});
    EXPECT_LT(lightFrom(120).z(), 0); // from the side of a viewer in front
}

TEST(Scene, NearerThingsHideFartherOnesWhateverTheirOrderAndKind) {
    Scene scene;
    scene.groups["a"].spheres = {
        {{0, 0, 1}, 1.5F, blue}, {{0, 0, -1}, 0.2F, red}, {{0.5F, 0, 0}, 0.2F, blue}};
    scene.groups["b"].meshes = {rectangle(0.3F, -0.3F, 0.7F, 0.3F, -0.5F, red)};
    QImage image = draw(scene);
    EXPECT_TRUE(isReddish(image.pixel(200, 200)));
    EXPECT_TRUE(isBluish(image.pixel(200, 240)));
    EXPECT_EQ(image.pixel(265, 200), red);

    scene.groups["b"].visible = false;
    EXPECT_TRUE(isBluish(draw(scene).pixel(260, 200)));
    image = draw(scene, {90, 0, 4}); // from behind
    EXPECT_TRUE(isBluish(image.pixel(200, 200)));
}

TEST(Scene, ThingsStandWhereTheirCoordinatesSayAndGroupsResize) {
    Scene scene;
    Group &group = scene.groups["all"];
    group.spheres = {{{1, 0, 0}, 0.2F, red}};
    group.cones = {{{-1, -1, 0}, {-1, 1, 0}, 0.2F, 0.2F, blue}, {{0, 1, 0}, {0, 0, 0}, 0.4F, 0, red}};
    const auto isDrawn = [](const QImage &image, int x, int y) { return image.pixel(x, y) != white; };
    QImage image = draw(scene);
    EXPECT_TRUE(isDrawn(image, 321, 200) && isDrawn(image, 321, 190) && isDrawn(image, 331, 200));
    EXPECT_FALSE(isDrawn(image, 321, 186) || isDrawn(image, 335, 200));
    EXPECT_TRUE(isDrawn(image, 79, 84) && isDrawn(image, 79, 316) && isDrawn(image, 90, 200));
    EXPECT_FALSE(isDrawn(image, 79, 70) || isDrawn(image, 79, 330) || isDrawn(image, 96, 200));
    EXPECT_TRUE(isDrawn(image, 222, 318) && isDrawn(image, 200, 210)); // wide below, a tip above
    EXPECT_FALSE(isDrawn(image, 222, 250) || isDrawn(image, 200, 196));

    group.size = 2;
    group.stretch = {0.5F, 1, 1};
    image = draw(scene);
    EXPECT_TRUE(isDrawn(image, 260, 180));
    EXPECT_FALSE(isDrawn(image, 321, 200));
}

TEST(Scene, SurfaceTakesItsColoursFromTheTextureAndLeavesOutUnknownPoints) {
    std::vector<QVector3D> points;
    std::vector<float> values;
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j) {
            points.emplace_back(i - 1, j - 1, 0);
            values.push_back(static_cast<float>(i) / 2);
        }
    Mesh mesh = gridMesh(3, 3, points, values);
    EXPECT_EQ(mesh.corners.size(), 4 * 6u);
    mesh.texture = {blue, 0xFF00FF00, red};
    mesh.lit = false;
    Scene scene;
    scene.groups["surface"].meshes = {mesh};
    for (const Camera &camera : {front, Camera{90, 0, 4}}) {
        const QImage image = draw(scene, camera);
        const bool behind = camera.azimuth > 0;
        EXPECT_EQ(image.pixel(behind ? 300 : 100, 150), blue);
        EXPECT_EQ(image.pixel(200, 150), 0xFF00FF00);
        EXPECT_EQ(image.pixel(behind ? 100 : 300, 150), red);
    }

    scene.groups["surface"].meshes[0].lit = true; // unlit sides are shaded, not black
    scene.light = {0, 0, 1};
    EXPECT_GT(qRed(draw(scene).pixel(300, 150)), 80);

    points[0].setY(std::numeric_limits<float>::quiet_NaN());
    EXPECT_EQ(gridMesh(3, 3, points, values).corners.size(), 3 * 6u);
}

TEST(Scene, AFloorThatReachesBehindTheViewerIsCutNotLost) {
    Scene scene;
    Mesh floor = gridMesh(2, 2, {{-50, 1, -50}, {-50, 1, 50}, {50, 1, -50}, {50, 1, 50}}, {});
    floor.color = red;
    floor.lit = false;
    scene.groups["floor"].meshes = {floor};
    scene.groups["lines"].lines = {{{0, 1, -50}, {0, -1, 50}, blue, 3}};
    const QImage image = draw(scene);
    for (const int x : {2, 150, 397}) {
        EXPECT_EQ(image.pixel(x, 398), red);
        EXPECT_EQ(image.pixel(x, 215), red);
        EXPECT_EQ(image.pixel(x, 198), white);
    }
    EXPECT_EQ(image.pixel(200, 201), blue);
}

TEST(Scene, TextReadsFromBothSides) {
    Scene scene;
    scene.groups["text"].texts = {{"Fj", {0, 0, 0}, 1}};
    const QImage before = draw(scene), behind = draw(scene, {90, 0, 4});
    int ink = 0, differences = 0;
    for (int y = 0; y < 400; ++y)
        for (int x = 0; x < 400; ++x) {
            ink += qRed(before.pixel(x, y)) < 128;
            differences += std::abs(qRed(before.pixel(x, y)) - qRed(behind.pixel(x, y))) > 64;
        }
    EXPECT_GT(ink, 300);
    EXPECT_LT(differences, ink / 20);
}

TEST(Scene, TextsStandOffToTheirSideAndDoNotCoverEachOther) {
    Scene scene;
    scene.groups["text"].texts = {{"12", {0, 0, 0}, 0.5F, {1, 0, 0}}, {"345678", {0.1F, 0, 0}, 0.5F}};
    const auto inkOf = [](const QImage &image, const QRect &part) {
        int ink = 0;
        for (int y = part.top(); y <= part.bottom(); ++y)
            for (int x = part.left(); x <= part.right(); ++x) ink += image.pixel(x, y) != white;
        return ink;
    };
    EXPECT_GT(inkOf(draw(scene), {200, 170, 80, 60}), 200);
    EXPECT_EQ(inkOf(draw(scene), {0, 0, 200, 400}), 0);
    EXPECT_GT(inkOf(draw(scene, {90, 0, 4}), {120, 170, 80, 60}), 200);
}

TEST(PlotBox, KeepsTheProportionsOfTheData) {
    const num::TarrayD x{0, 10, 5}, y{0, 10, 3}, z{0, 5, 1};
    const PlotBox box(x, y, z);
    EXPECT_DOUBLE_EQ(box.boundsphere_radius, 5.5);
    expectNear(box.place(box.minx2, box.maxy2, box.minz2), {-1, 0.5F, 1});
    EXPECT_EQ(box.tickmarks(11), 12);
    EXPECT_EQ(box.tickmarks(5.5), 6);
    EXPECT_EQ(box.tickmarks(0.1), 1);

    Group group;
    box.addAxes(group, {"Length", "Width", "Height"});
    QStringList texts;
    for (const Text &text : group.texts) texts.append(text.text);
    EXPECT_EQ(texts.join(QChar(32)).toStdString(),
              "Length 0 1 2 3 4 5 6 7 8 9 10 Width 0 1 2 3 4 5 6 7 8 9 10 Height 1.5 3 4.5");

    const num::TarrayD ozone{1, 168}, wind{2.3, 20.7}, temperature{57, 97}; // the ends of R's airquality
    Group flat;
    PlotBox(ozone, wind, temperature).addAxes(flat, {});
    texts.clear();
    for (const Text &text : flat.texts) texts.append(text.text);
    EXPECT_EQ(texts.join(QChar(32)).toStdString(), " 0 20 40 60 80 100 120 140 160   75 90");

    const num::TarrayD one{3};
    expectNear(PlotBox(one, one, one).place(3, 3, 3), {0, 0, 0});
}

TEST(SceneView, FollowsTheMouseWithinTheControlsRanges) {
    SceneView view;
    const SceneControls controls(view);
    view.resize(400, 400);
    EXPECT_EQ(view.camera().distance, 4);

    QTest::mousePress(&view, Qt::LeftButton, {}, {100, 100});
    QTest::mouseMove(&view, {150, 125});
    EXPECT_EQ(view.camera().azimuth, -70);
    EXPECT_EQ(view.camera().elevation, 30);
    QTest::mouseMove(&view, {150, 399});
    EXPECT_EQ(view.camera().elevation, 89);
    QTest::mouseRelease(&view, Qt::LeftButton);
}

TEST(SceneView, SavesItsPictureOrSaysWhyNot) {
    const QTemporaryDir folder;
    TestDialogs dialogs;
    SceneView view;
    view.resize(300, 200);
    view.change().background = red;
    dialogs.answers = {folder.filePath("scene"), folder.filePath("missing/scene.jpg"),
                       folder.filePath("scene")};
    view.saveImage();
    EXPECT_EQ(dialogs.messages, QStringList());
    EXPECT_EQ(QImage(folder.filePath("scene.jpg")).size(), QSize(300, 200));
    view.saveImage();
    EXPECT_EQ(dialogs.messages.size(), 1);
    view.saveImage(); // asks before it replaces scene.jpg
    EXPECT_EQ(dialogs.messages.size(), 2);
    view.saveImage(); // cancelled
    EXPECT_EQ(dialogs.messages.size(), 2);
}
