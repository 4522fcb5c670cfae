// The window of Geometry > Google Maps.
#pragma once

#include "spatial/maps/webmap.h"
#include "windows/optionswindow.h"

class ChangeNotice;
class OneLineLabel;

namespace spatial {

// It keeps no data: every plot reads the selection anew.
class TgooglemapsForm : public OptionsWindow {
public:
    TgooglemapsForm();

    void execute();

private:
    enum class Drawing { Points, Polygons, Lines };

    void replot();

    WebMap *map;
    ChangeNotice *changes;
    OneLineLabel *roles;
    Radios<MapType> *typeRadios;
    Radios<Drawing> *drawingRadios;
    QCheckBox *labelCheck;
};

} // namespace spatial
