// A small window whose "OK" writes over the landmarks that were selected when it was opened, and closes it.
#pragma once

#include "windows/editwindow.h"

namespace morphometrics {

class LandmarkEditWindow : public EditWindow {
public:
    void execute();

protected:
    explicit LandmarkEditWindow(const QString &caption);

    virtual EditResult edited(const Sheet &sheet, const Tmyarray &selected) const = 0;
    virtual void prepareFor(const QStringList &) {} // the selected columns
    virtual int dimensionality() const { return 2; }
    void showroles();

private:
    void compute();

    Tmyarray arr;
};

} // namespace morphometrics
