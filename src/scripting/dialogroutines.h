// A script's messages and questions.
#pragma once

#include "scripting/engine/library.h"

namespace scripting {

class DialogRoutines {
public:
    void addTo(Library &library);

    // An error after which the script goes on. It comes once in a run, also from a loop.
    void complain(Machine &machine, const QString &message);

private:
    void beforeDialog(Machine &machine);
    bool inputQuery(const Call &call);
    int messageDialog(const Call &call);

    QStringList complaints;
    int shown = 0;
};

} // namespace scripting
