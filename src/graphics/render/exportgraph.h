// Saves graphs for papers and slides.
#pragma once

#include "graphics/graphmodel.h"

#include <QImage>

enum class GraphFormat { SVG, PDF, JPG, TIF, GIF, PNG, BMP };

// The path with the format's extension in place of its own.
QString exportpath(const QString &path, GraphFormat format);

// `picture` is the graph as it stands on the screen. Returns an error text, empty when all went well; the
// file is replaced only when the new one is complete.
QString exportgraph(grcontext &g, const QImage &picture, const QString &path, GraphFormat format);
