// A table of what the user knows beside the samples, which is loaded from a file and saved to one.
#pragma once

#include "stratigraphy/unitary/constraintfile.h"
#include "windows/analysiswindow.h"

namespace stratigraphy::unitary {

class ConstraintsTab {
public:
    void addTo(AnalysisWindow &window, const QStringList &columnNames);
    void fill();

    const Constraints &rows() const { return loaded; }

private:
    bool load(); // false: no file was chosen
    void save() const;

    ResultGrid *grid = nullptr;
    QStringList headers;
    Constraints loaded;
};

} // namespace stratigraphy::unitary
