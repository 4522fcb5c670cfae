/*
 * Writes a graph or another drawing to a file in one of seven formats. SVG and PDF are drawn anew
 * through a backend by save, while the other formats take the finished picture to saveimage.
 * exportgraph adds the check for an empty viewport and the text edges, then leaves the picture
 * formats to exportdrawing. Errors come back as texts, and an empty one means success.
 */
#include "graphics/render/exportgraph.h"

#include "dialogs/dialogs.h"
#include "document/savefiles.h"
#include "graphics/render/drawgraph.h"
#include "graphics/render/imagefile.h"
#include "graphics/render/pdfbackend.h"
#include "graphics/render/picture.h"
#include "graphics/render/svgbackend.h"
#include "graphics/viewport.h"

#include <QFileInfo>

#include <map>

namespace {

// Indexed by GraphFormat, so the order must be that of the enum: GIF is 4 and finds "gif". A new
// format needs its place in both, and its endings in formatofending.
constexpr const char *extensions[] = {"svg", "pdf", "jpg", "tif", "gif", "png", "bmp"};
constexpr const char *nothingDrawn = "There is no graph to save";

const char *extension(GraphFormat format) { return extensions[static_cast<int>(format)]; }

template <class Backend>
QString save(const std::function<bool(GraphBackend &)> &draw, const QString &path, TextEdges edges = {}) {
    Backend backend(std::move(edges));
    // Drawing comes first, so a drawing with nothing in it returns before saveFiles is called.
    if (!draw(backend)) return nothingDrawn;
    return saveFiles(path, {{"", backend.finished()}});
}

} // namespace

QStringList graphFormatNames() {
    QStringList names;
    for (const char *name : extensions) names.append(QString(name).toUpper());
    return names;
}

QString exportpath(const QString &path, GraphFormat format) {
    return withoutExtension(path) + u'.' + QLatin1String(extension(format));
}

std::optional<GraphFormat> formatofending(const QString &path) {
    using enum GraphFormat;
    static const std::map<QString, GraphFormat> formats{{"svg", SVG},  {"pdf", PDF}, {"jpg", JPG},
                                                        {"jpeg", JPG}, {"tif", TIF}, {"tiff", TIF},
                                                        {"gif", GIF},  {"png", PNG}, {"bmp", BMP}};
    // Looks at what follows the last dot: "run.2.TIFF" gives "tiff" and so TIF, for which
    // exportpath writes "tif".
    const auto found = formats.find(QFileInfo(path).suffix().toLower());
    return found == formats.end() ? std::nullopt : std::optional(found->second);
}

QString chooseExportPath(GraphFormat &format, bool chosen) {
    const QString path = chooseOutput("Save as", {}, {}, [&](const QString &typed) {
        return formatofending(typed) && !chosen ? typed : exportpath(typed, format);
    });
    // An empty path has no ending and leaves `format` as it was. With PNG set, typing "a.pdf"
    // gives PDF while nothing is chosen; once PNG is chosen the path has already become "a.png".
    format = formatofending(path).value_or(format);
    return path;
}

QString exportgraph(grcontext &g, const QImage &picture, const QString &path, GraphFormat format) {
    // Needed here for the picture formats, which are saved without calling `draw`.
    if (emptyviewport(g)) return nothingDrawn;
    const auto draw = [&g](GraphBackend &out) { return drawgraph(g, out); };
    if (format == GraphFormat::SVG) return save<SvgBackend>(draw, path, textedges(g));
    if (format == GraphFormat::PDF) return save<PdfBackend>(draw, path, textedges(g));
    return exportdrawing(draw, picture, path, format);
}

QString exportdrawing(const std::function<bool(GraphBackend &)> &draw, const QImage &picture,
                      const QString &path, GraphFormat format) {
    if (format == GraphFormat::SVG) return save<SvgBackend>(draw, path);
    if (format == GraphFormat::PDF) return save<PdfBackend>(draw, path);
    return saveimage(path, picture, extension(format));
}
