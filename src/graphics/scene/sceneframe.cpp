/*
 * Projects a scene for one picture and works out the colours of its samples. Frame::begin sorts
 * the visible groups' contents into shapes, strokes, labels and surfaces and gives out the owner
 * numbers that Frame::color later turns back into an item. The surfaces' points come after begin:
 * all parts of Surface::project must be done before findBlocks reads them. Surfaces point to the
 * scene's meshes, so the scene must stay unchanged in place while the frame is in use.
 */
#include "graphics/scene/sceneframe.h"

#include "graphics/render/drawgraph.h"

#include <QFontMetricsF>
#include <QPainter>
#include <QPainterPath>

namespace scene3d {

namespace {

// Expects `light` to have length 1, which begin sees to. A face turned to both viewer and light
// reaches 0.38 + 0.17 + 0.5 = 1.05 and is capped at 1; one facing the viewer but turned away from
// the light gets 0.55.
QVector3D shade(const QVector3D &color, QVector3D normal, const QVector3D &ray, const QVector3D &light,
                float gloss) {
    normal = unit(normal);
    // Turns the normal towards the viewer, so both sides of a surface are shaded alike and the
    // order of a triangle's corners does not matter.
    if (dot(normal, ray) > 0) normal = -normal;
    const QVector3D view = unit(-ray);
    const float bright = 0.38F + 0.17F * dot(normal, view) + 0.5F * std::max(0.0F, dot(normal, light));
    const QVector3D lit = color * std::min(bright, 1.0F);
    if (gloss == 0) return lit;
    // The high power confines the glint to normals close to halfway between light and viewer.
    // There it mixes in white, at most by the share `gloss`.
    const float glint = gloss * std::pow(std::max(0.0F, dot(normal, unit(light + view))), 32.0F);
    return lit * (1 - glint) + QVector3D(255, 255, 255) * glint;
}

} // namespace

void Surface::project(const Eye &eye, std::size_t part, std::size_t parts) {
    const std::vector<QVector3D> &points = mesh->points;
    // Neighbouring parts meet at the same bound: 10 points in 3 parts give 0 to 3, 3 to 6 and 6 to
    // 10. No point is left out or written twice, so parts may run at the same time.
    for (std::size_t k = points.size() * part / parts; k < points.size() * (part + 1) / parts; ++k)
        corners[k] = eye.project(points[k] * stretch - eye.position);
}

void Surface::findBlocks(std::size_t part, std::size_t parts) {
    for (std::size_t block = blocks.size() * part / parts; block < blocks.size() * (part + 1) / parts;
         ++block) {
        Box box;
        // The last block may be short: of 70 triangles the third block holds only 64 to 69.
        const std::size_t end = std::min((block + 1) * blockLength * 3, triangles() * 3);
        for (std::size_t k = block * blockLength * 3; k < end; ++k) {
            const Corner &corner = corners[mesh->corners[k]];
            // A corner without positive nearness has no usable place in the picture, so its block
            // counts as covering everything rather than being missed.
            box = box.united(corner.nearness > 0 ? Box{corner.x, corner.y, corner.x, corner.y} : Box::all());
        }
        blocks[block] = box;
    }
}

void Frame::begin(const Scene &scene, const Camera &camera, QSize size, float pixelRatio) {
    pixels = size;
    // The eye comes first because the add methods below measure from its position.
    eye = Eye(camera, pixels);
    light = scene.light.normalized();
    background = toVector(scene.background);
    shapes.clear();
    strokes.clear();
    labels.clear();
    std::size_t count = 0;
    // The map yields groups in the order of their names, which also decides whose text wins where
    // labels overlap.
    for (const auto &[name, group] : scene.groups) {
        if (!group.visible) continue;
        for (const Sphere &sphere : group.spheres) addSphere(group, sphere);
        for (const Cone &cone : group.cones) addCone(group, cone);
        for (const Line &line : group.lines) addStroke(group, line, pixelRatio);
        for (const Text &text : group.texts) addLabel(group, text);
        for (const Mesh &mesh : group.meshes) {
            // Surfaces of the previous picture are filled anew rather than cleared, so their
            // corners and blocks can keep their memory. The resize below drops those left over.
            if (surfaces.size() == count) surfaces.emplace_back();
            surfaces[count].mesh = &mesh;
            surfaces[count++].stretch = group.stretch;
        }
    }
    surfaces.resize(count);
    // What is hidden is then quickly passed over.
    std::sort(shapes.begin(), shapes.end(),
              [](const Shape &a, const Shape &b) { return a.nearest > b.nearest; });

    // Comes after the sort, since an owner number holds the index into `shapes`. With 2 strokes
    // and 3 shapes, strokes own 1 and 2, shapes 3 to 5, and triangles start at 6.
    shapeOwner = strokeOwner + static_cast<std::uint32_t>(strokes.size());
    surfaceOwner = shapeOwner + static_cast<std::uint32_t>(shapes.size());
    std::uint32_t owner = surfaceOwner;
    for (Surface &surface : surfaces) {
        surface.firstOwner = owner;
        owner += static_cast<std::uint32_t>(surface.triangles());
        surface.corners.resize(surface.mesh->points.size());
        // Rounds up, so 70 triangles get (70 + 31) / 32 = 3 blocks.
        surface.blocks.resize((surface.triangles() + Surface::blockLength - 1) / Surface::blockLength);
    }
}

void Frame::addSphere(const Group &group, const Sphere &sphere) {
    Shape shape;
    shape.isSphere = true;
    shape.from = sphere.centre * group.stretch - eye.position;
    shape.radius = sphere.width * group.size / 2;
    shape.color = sphere.color;
    const float front = eye.depth(shape.from) - shape.radius;
    // A sphere that reaches the near plane is left out whole. Written with negations, the tests
    // also reject sizes and depths that are not numbers.
    if (!(shape.radius > 0) || !(front > eye.nearPlane)) return;
    shape.nearest = 1 / front;
    shape.box = eye.boxOfSphere(shape.from, shape.radius);
    shapes.push_back(shape);
}

void Frame::addCone(const Group &group, const Cone &cone) {
    Shape shape;
    shape.from = cone.from * group.stretch - eye.position;
    shape.radius = cone.fromWidth * group.size / 2;
    shape.color = cone.color;
    const QVector3D to = cone.to * group.stretch - eye.position;
    const float toRadius = cone.toWidth * group.size / 2;
    shape.length = std::sqrt(dot(to - shape.from, to - shape.from));
    const float fromDepth = eye.depth(shape.from), toDepth = eye.depth(to);
    // Unlike a sphere, a cone stays when only a part of it is too near. One without length has no
    // axis and is dropped before the divisions below.
    if (!(shape.length > 0) || std::max(fromDepth + shape.radius, toDepth + toRadius) < eye.nearPlane) return;
    shape.axis = (to - shape.from) / shape.length;
    // Change of the radius per unit of length: from 0.2 to 0 over a length of 2 gives -0.1.
    shape.slope = (toRadius - shape.radius) / shape.length;
    // The near plane bounds the depth from below, as a cone may reach past it. The nearness may
    // then come out too high, but not too low for the sorting.
    shape.nearest = 1 / std::max(eye.nearPlane, std::min(fromDepth - shape.radius, toDepth - toRadius));

    const Box fromBox = eye.boxOfSphere(shape.from, shape.radius), toBox = eye.boxOfSphere(to, toRadius);
    shape.box = fromBox.united(toBox);
    const Corner a = eye.project(shape.from), b = eye.project(to);
    if (a.nearness > 0 && b.nearness > 0) {
        // Takes 0.6 of the larger diagonal instead of half, and 0.5 more, to leave a margin around
        // the cone.
        const float half = std::max(fromBox.diagonal(), toBox.diagonal()) * 0.6F + 0.5F;
        const float length = std::hypot(b.x - a.x, b.y - a.y) + 0.01F;
        // A direction across the projected axis: for an axis from (0, 0) to (10, 0) it is about
        // (0, 1). The two slopes bound a strip on either side of it. The 0.01 in the length avoids
        // a division by zero when the cone is seen end on.
        const float x = (a.y - b.y) / length, y = (b.x - a.x) / length;
        shape.middle = a;
        shape.band = {Slope{half, x, y}, Slope{half, -x, -y}};
    }
    shapes.push_back(shape);
}

void Frame::addStroke(const Group &group, const Line &line, float pixelRatio) {
    QVector3D from = line.from * group.stretch - eye.position;
    QVector3D to = line.to * group.stretch - eye.position;
    const bool fromSeen = eye.depth(from) >= eye.nearPlane, toSeen = eye.depth(to) >= eye.nearPlane;
    if (!fromSeen && !toSeen) return;
    // One end at least is seen here, so at most one of the two cuts takes place and it always
    // starts from an uncut line.
    if (!fromSeen) from = eye.cut(from, to);
    if (!toSeen) to = eye.cut(to, from);
    strokes.push_back({eye.project(from), eye.project(to), line.width * pixelRatio / 2, line.color});
}

void Frame::addLabel(const Group &group, const Text &text) {
    const QVector3D position = text.position * group.stretch - eye.position;
    const Corner place = eye.project(position);
    if (place.nearness == 0) return;
    const QPointF anchor(place.x, place.y);

    // Where a direction of the scene points to on the screen; nowhere when seen end on.
    const auto directionOf = [&](const QVector3D &direction) {
        constexpr float step = 0.01F;
        // The step grows with the depth, so a direction of length 1 across the view gives a way of
        // about 1 at any distance. One that points at the viewer gives nearly 0 and counts as
        // none, as does a direction of zeros.
        const Corner next = eye.project(position + direction * (step / place.nearness));
        const QPointF way = (QPointF(next.x, next.y) - anchor) / static_cast<qreal>(step * eye.scale);
        const qreal length = std::hypot(way.x(), way.y());
        return next.nearness > 0 && length > 0.05 ? way / length : QPointF();
    };
    QPointF right = directionOf(text.along);
    if (right.isNull()) right = {1, 0};
    // Keeps text readable from left to right. Nearly upright text runs upwards: (0, 1) becomes (0,
    // -1).
    if (right.x() < -0.02 || (right.x() < 0.02 && right.y() > 0)) right = -right; // or upwards
    const QPointF side = directionOf(text.side), down(-right.y(), right.x());

    constexpr int fontSize = 64; // large enough for smooth outlines
    const QFont font = graphfont(QStringLiteral("Segoe UI"), fontSize);
    const QFontMetricsF metrics(font);
    const qreal scale = static_cast<qreal>(text.size * eye.scale * place.nearness) / fontSize;
    const qreal width = metrics.horizontalAdvance(text.text), height = metrics.capHeight();
    // The text's extent in the direction of `side`. For a text 100 wide and 40 high that is 100
    // when it stands beside the anchor and 40 when below. Moving the middle by half of it puts the
    // edge at the anchor; without a side it is 0 and the text is centred.
    const qreal reach = std::abs(QPointF::dotProduct(side, right)) * width
                      + std::abs(QPointF::dotProduct(side, down)) * height;
    const QPointF middle = anchor + side * (reach * scale / 2);

    const QTransform transform(right.x() * scale, right.y() * scale, down.x() * scale, down.y() * scale,
                               middle.x(), middle.y());
    Label label;
    label.outline = transform.map(QPolygonF(QRectF(-width / 2, -height / 2, width, height)));
    // Labels are kept in the order they arrive, so an earlier one wins. Texts outside the picture
    // are not stored and thus block no later one.
    if (std::any_of(labels.begin(), labels.end(),
                    [&](const Label &other) { return other.outline.intersects(label.outline); }))
        return;
    QPainterPath path;
    // The baseline lies half a capital's height below the middle, which centres capitals on it.
    path.addText(-width / 2, height / 2, font, text.text);
    path = transform.map(path);
    const QRect part = path.boundingRect().toAlignedRect().intersected(QRect(QPoint(), pixels));
    if (part.isEmpty()) return;

    label.color = text.color;
    label.place = part.topLeft();
    label.nearness = place.nearness;
    label.mask = QImage(part.size(), QImage::Format_Alpha8);
    // A new QImage has undefined content, and the painter only adds the letters.
    label.mask.fill(0);
    QPainter painter(&label.mask);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.translate(-part.topLeft());
    painter.fillPath(path, Qt::black);
    painter.end();
    labels.push_back(label);
}

// Expects an owner number given out by the last begin. Labels have none and are not handled here.
QVector3D Frame::color(std::uint32_t owner, const QVector3D &ray) const {
    if (owner == 0) return background;
    if (owner < shapeOwner) return toVector(strokes[owner - strokeOwner].color);
    if (owner < surfaceOwner) {
        const Shape &shape = shapes[owner - shapeOwner];
        const Hit hit = shape.isSphere ? hitSphere(shape, ray) : hitCone(shape, ray, eye.nearPlane);
        constexpr float gloss = 0.35F;
        return shade(toVector(shape.color), hit.normal, ray, light, gloss);
    }
    // Searching from the back finds the last surface that starts at or before the owner. A surface
    // without triangles shares its start with the next one and is thereby passed over.
    auto surface = surfaces.end() - 1;
    while (owner < surface->firstOwner) --surface;
    return surfaceColor(*surface, owner - surface->firstOwner, ray);
}

QVector3D Frame::surfaceColor(const Surface &surface, std::uint32_t triangle, const QVector3D &ray) const {
    const Mesh &mesh = *surface.mesh;
    const std::uint32_t *corners = &mesh.corners[triangle * std::size_t{3}];
    const QVector3D a = surface.point(corners[0], eye);
    const QVector3D side1 = surface.point(corners[1], eye) - a, side2 = surface.point(corners[2], eye) - a;

    QVector3D color = toVector(mesh.color);
    if (!mesh.texture.empty() && !mesh.values.empty()) {
        const QVector3D across = QVector3D::crossProduct(ray, side2);
        const float determinant = dot(side1, across);
        // Points are relative to the eye, so the ray starts at 0 and -a leads from the first
        // corner to its start. The shares are the weights of the second and third corner where the
        // ray meets the triangle's plane.
        const QVector3D turned = QVector3D::crossProduct(-a, side1);
        const float share1 = determinant == 0 ? 0 : std::clamp(dot(-a, across) / determinant, 0.0F, 1.0F);
        // Clamping keeps all three weights between 0 and 1 with a sum of 1, even if the ray passes
        // just outside the triangle. A determinant of 0, with the ray along the plane, leaves the
        // first corner's value.
        const float share2 =
            determinant == 0 ? 0 : std::clamp(dot(ray, turned) / determinant, 0.0F, 1.0F - share1);
        const float value = mesh.values[corners[0]] * (1 - share1 - share2) + mesh.values[corners[1]] * share1
                          + mesh.values[corners[2]] * share2;
        const float last = static_cast<float>(mesh.texture.size() - 1);
        // With 4 entries a value of 0.6 gives 2.4 and so entry 2, while 1 gives 4 and is held at
        // entry 3. Values below 0 take the first entry.
        const float place = std::clamp(value * static_cast<float>(mesh.texture.size()), 0.0F, last);
        color = toVector(mesh.texture[static_cast<std::size_t>(place)]);
    }
    return mesh.lit ? shade(color, QVector3D::crossProduct(side1, side2), ray, light, 0) : color;
}

} // namespace scene3d
