#include "graphics/render/exportgraph.h"

#include "dialogs/dialogs.h"
#include "document/savefiles.h"
#include "graphics/render/drawgraph.h"
#include "graphics/render/imagefile.h"
#include "graphics/render/pdfbackend.h"
#include "graphics/render/svgbackend.h"
#include "graphics/viewport.h"

namespace {

const char *extension(GraphFormat format) {
    constexpr const char *extensions[] = {"svg", "pdf", "jpg", "tif", "gif", "png", "bmp"};
    return extensions[static_cast<int>(format)];
}

// Only a graph that has been drawn gives a file.
template <class Backend> std::optional<QByteArray> document(grcontext &g) {
    Backend backend;
    if (!drawgraph(g, backend)) return std::nullopt;
    return backend.finished();
}

} // namespace

QString exportpath(const QString &path, GraphFormat format) {
    return withoutExtension(path) + u'.' + QLatin1String(extension(format));
}

QString exportgraph(grcontext &g, const QImage &picture, const QString &path, GraphFormat format) {
    const QString empty = QStringLiteral("There is no graph to save");
    if (format != GraphFormat::SVG && format != GraphFormat::PDF)
        return emptyviewport(g) ? empty : saveimage(path, picture, extension(format));
    const auto content = format == GraphFormat::SVG ? document<SvgBackend>(g) : document<PdfBackend>(g);
    return content ? saveFiles(path, {{"", *content}}) : empty;
}
