#include "morphometrics/landmarks/landmarkscene.h"

#include "graphics/scene/plotbox.h"
#include "morphometrics/landmarks.h"

namespace morphometrics {

namespace {

constexpr float sphereWidth = 0.05F;
constexpr float axisWidth = 0.2F * PlotBox::def_size;
constexpr float rodWidth = 0.3F * PlotBox::def_size;
constexpr float headSize = 1.5F * PlotBox::def_size;

void addArrow(scene3d::Group &group, const QVector3D &from, const QVector3D &to) {
    QVector3D direction = (to - from).normalized();
    if (direction.isNull())
        direction = {0, -1, 0};
    else
        group.cones.push_back({from, to, rodWidth, rodWidth, blue});
    const QVector3D half = direction * headSize / 2;
    group.cones.push_back({to - half, to + half, headSize, 0, blue});
}

scene3d::Group axisRods(const PlotBox &box) {
    scene3d::Group axes;
    const QVector3D corner = box.place(box.minx2, box.maxy2, box.minz2);
    for (const QVector3D &end :
         {box.place(box.maxx2, box.maxy2, box.minz2), box.place(box.minx2, box.miny2, box.minz2),
          box.place(box.minx2, box.maxy2, box.maxz2)})
        if (end != corner) axes.cones.push_back({corner, end, axisWidth, axisWidth, black});
    return axes;
}

} // namespace

void plotpoints(scene3d::Scene &scene, num::Values reference, num::Values target) {
    const PlotBox box(landmarkCoordinates(reference, 3, 1), landmarkCoordinates(reference, 3, 2),
                      landmarkCoordinates(reference, 3, 3));
    scene3d::Group landmarks;
    for (int z = 3; z <= reference.size(); z += 3) {
        const QVector3D place = box.place(reference[z - 2], reference[z - 1], reference[z]);
        landmarks.spheres.push_back({place, sphereWidth, blue});
        addArrow(landmarks, place, box.place(target[z - 2], target[z - 1], target[z]));
    }
    scene.groups = {{"axes", axisRods(box)}, {"landmarks", std::move(landmarks)}};
}

} // namespace morphometrics
