#include "plots/surfaceform.h"

#include "graphics/colormaps.h"
#include "plots/surface.h"
#include "windows/selecteddata.h"
#include "windows/unfitselection.h"

namespace plots {

static std::vector<Argb> colorscale() {
    constexpr int steps = 360;
    std::vector<Argb> colors;
    for (int k = 0; k < steps; ++k) colors.push_back(color_map(0, static_cast<double>(k) / steps));
    return colors;
}

static std::optional<Tmyarray> getgrid() {
    auto block = getarray(byPlace);
    if (block && (block->numrows < 2 || block->numcolumns < 2))
        return refuse(unfitColumns("Need at least 2 rows and 2 columns"));
    return block;
}

SurfaceWindow::SurfaceWindow(const QString &caption, const SceneSetup &setup, GenerateMesh generateMesh)
    : Analysis(caption), Viewport3D1(addScene(setup)), generateMesh(generateMesh) {
    ComboBox1 = choice<Style>(
        "Style", {{"Colored", Colored}, {"Lighted", Lighted}, {"Colored+lighted", ColoredAndLighted}},
        redraws(&SurfaceWindow::setstyle));
    Viewport3D1->change().background = black;
}

void SurfaceWindow::compute() {
    run(
        [generate = generateMesh](const num::TarrayDD &arr, num::Task &task) {
            scene3d::Mesh mesh = generate(arr);
            if (mesh.corners.empty()) task.fail("No neighbouring values to draw a surface through");
            return mesh;
        },
        [this](scene3d::Mesh mesh) {
            Viewport3D1->change().groups["surface"].meshes = {std::move(mesh)};
            setstyle();
        });
}

void SurfaceWindow::setstyle() {
    const Style style = ComboBox1->value();
    for (scene3d::Mesh &mesh : Viewport3D1->change().groups["surface"].meshes) {
        mesh.lit = style != Colored;
        mesh.texture = style == Lighted ? std::vector<Argb>() : colorscale();
    }
}

// ---- Heights ----

TsurfaceForm::TsurfaceForm()
    : SurfaceWindow(
        "Surface plot",
        {.elevation = {-10, 90, 45}, .light = {0, 90, 30}, .azimuth = 0, .turn = 180, .distance = 80},
        heightSurface) {
    exaTrack = slider("Vertical exaggeration:", {0.1, 4, 1, 0.05}, redraws(&TsurfaceForm::setexaggeration));

    constexpr Argb gray = 0xFF505050;
    constexpr int cells = 10;
    const QVector3D corner(-20, 10, -20), right(40, 0, 0), up(0, -20, 0), depth(0, 0, 40);
    scene3d::Group &walls = Viewport3D1->change().groups["walls"];
    scene3d::addGrid(walls, corner, right, up, cells, gray);
    scene3d::addGrid(walls, corner, depth, up, cells, gray);
    scene3d::addGrid(walls, corner, right, depth, cells, gray);
}

std::optional<num::TarrayDD> TsurfaceForm::read() {
    auto block = getgrid();
    if (!block) return std::nullopt;
    showRoles({{"heights", block->colnames}}, "rows and columns are a regular grid");
    return std::move(block->arr);
}

void TsurfaceForm::setexaggeration() {
    for (auto &[name, group] : Viewport3D1->change().groups)
        group.stretch = {1, static_cast<float>(exaTrack->value()), 1};
}

// ---- Points ----

TparamsurfaceForm::TparamsurfaceForm()
    : SurfaceWindow(
        "Parametric surface",
        {.elevation = {-90, 90, 30}, .light = {-90, 90, 30}, .azimuth = 0, .turn = 180, .distance = 1.7},
        parametricSurface) {}

std::optional<num::TarrayDD> TparamsurfaceForm::read() {
    auto block = getgrid();
    if (!block) return std::nullopt;
    if (block->numcolumns < 6)
        return refuse(unfitColumns("Need at least 6 columns: x, y and z of two points a row"));
    showRolesInSets({"x", "y", "z"}, block->colnames.mid(0, block->numcolumns / 3 * 3));
    return std::move(block->arr);
}

} // namespace plots
