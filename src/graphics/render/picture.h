// A graph as a picture on the screen.
#pragma once

#include "graphics/graphmodel.h"

#include <QImage>

#include <functional>

class GraphBackend;
class TextEdges;

// The pictures of the row symbols "Image 1" to "Image 8", by number; null images draw nothing.
using SymbolImages = std::function<QImage(int number)>;

QImage whitepicture(QSize size, double pixelratio = 1);

// bitmapsize large, with `pixelratio` device pixels to each of its pixels; white for an empty viewport.
// A picture too large for the memory gets fewer.
QImage drawpicture(grcontext &g, double pixelratio = 1, const SymbolImages &images = {});
QImage drawpicturepart(grcontext &g, const QRect &part, double pixelratio, const SymbolImages &images);

TextEdges textedges(grcontext &g); // in its picture

// The same for any other drawing; null when there is no memory for it.
QImage drawpicture(QSize size, const std::function<void(GraphBackend &)> &draw, double pixelratio = 1);
