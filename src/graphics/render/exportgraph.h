// Saves graphs for papers and slides.
#pragma once

#include "graphics/graphmodel.h"

#include <QImage>

#include <functional>
#include <optional>

class GraphBackend;

enum class GraphFormat { SVG, PDF, JPG, TIF, GIF, PNG, BMP };
QStringList graphFormatNames(); // in that order

// The path with the format's extension in place of its own.
QString exportpath(const QString &path, GraphFormat format);

// The format that the path's ending stands for, in small letters or capitals; none for another ending.
std::optional<GraphFormat> formatofending(const QString &path);

// Asks for the path, and before replacing a file. Empty when cancelled. The ending of a format that the
// user has chosen takes the place of one that is typed. Until then a typed ending that stands for a format
// chooses that.
QString chooseExportPath(GraphFormat &format, bool chosen);

// `picture` is the graph as it stands on the screen. Returns an error text, empty when all went well; the
// file is replaced only when the new one is complete.
QString exportgraph(grcontext &g, const QImage &picture, const QString &path, GraphFormat format);

// The same for any drawing; `draw` returns false when there is nothing to draw.
QString exportdrawing(const std::function<bool(GraphBackend &)> &draw, const QImage &picture,
                      const QString &path, GraphFormat format);
