/*
 * Gives scripts message boxes, a text prompt and the constants that go with them. addTo registers
 * the routines with a library; their calls come back to this object and pass through beforeDialog,
 * which counts the dialogs and can end the run. complain takes the same path for error messages
 * and remembers their texts.
 */
#include "scripting/dialogroutines.h"

#include "dialogs/dialogs.h"

namespace scripting {

namespace {

enum MessageKind { mtWarning, mtError, mtInformation, mtConfirmation };
enum Button { mbYes, mbNo, mbOK, mbCancel };
enum ModalResult { mrOk = 1, mrCancel = 2, mrYes = 6, mrNo = 7 };

// No screen holds more, and laying it out takes long.
QString shownText(const Value &value) { return value.toText().left(10'000); }

bool holds(const Array &buttons, Button wanted) {
    const auto [first, last] = buttons.bounds(1);
    for (Integer i = first; i <= last; ++i)
        if (buttons.at(i).toInteger() == wanted) return true;
    return false;
}

} // namespace

void DialogRoutines::addTo(Library &library) {
    library.addConstants({{"mtWarning", +mtWarning},
                          {"mtError", +mtError},
                          {"mtInformation", +mtInformation},
                          {"mtConfirmation", +mtConfirmation}});
    library.addConstants({{"mbYes", +mbYes}, {"mbNo", +mbNo}, {"mbOK", +mbOK}, {"mbCancel", +mbCancel}});
    library.addConstants({{"mrOk", +mrOk}, {"mrCancel", +mrCancel}, {"mrYes", +mrYes}, {"mrNo", +mrNo}});

    // The routines hold `this`, so this object must live as long as the library may call them.
    const auto showMessage = [this](const Call &call) {
        beforeDialog(call.machine);
        dialogs().information(shownText(call[0]));
    };
    library.addRoutines({
        {"ShowMessage", 1, showMessage},
        {"InputQuery", 3, [this](const Call &c) { return inputQuery(c); }, Builtin::changes(2)},
        {"MessageDlg", 4, [this](const Call &c) { return messageDialog(c); }},
    });
}

void DialogRoutines::complain(Machine &machine, const QString &message) {
    // Comes before beforeDialog, so a repeated complaint is not counted as a dialog.
    if (complaints.contains(message)) return;
    complaints.append(message);
    beforeDialog(machine);
    dialogs().error(message);
}

// No window can be closed while a dialog is open, so an endless loop of them needs another way out.
void DialogRoutines::beforeDialog(Machine &machine) {
    // `shown` counts earlier dialogs: the question first comes before the 101st, then before the
    // 201st. Yes throws Stopped before that dialog opens; the question itself is not counted.
    constexpr int patience = 100;
    machine.serve();
    if (shown > 0 && shown % patience == 0
        && dialogs().confirm(QString("The script has shown %1 dialogs. Do you want to stop it?").arg(shown)))
        throw Stopped();
    ++shown;
}

bool DialogRoutines::inputQuery(const Call &call) {
    beforeDialog(call.machine);
    const auto answer = dialogs().input(shownText(call[0]), shownText(call[1]), call.variable.get().toText());
    // Without an answer the script's variable keeps its text and the routine returns false.
    if (answer) call.variable.set(*answer);
    return answer.has_value();
}

int DialogRoutines::messageDialog(const Call &call) {
    const QString text = shownText(call[0]);
    const Integer kind = call.integer(1);
    const Array &buttons = call[2].toArray();
    beforeDialog(call.machine);
    // The buttons decide before the kind does. With mbYes the result is 6, 7 or 2; with mbCancel
    // but no mbYes it is 1 or 2. Only without both does the kind choose the dialog, and the result
    // is 1.
    if (holds(buttons, mbYes)) {
        const Answer answer = dialogs().ask(text);
        return answer == Answer::Yes ? mrYes : answer == Answer::No ? mrNo : mrCancel;
    }
    if (holds(buttons, mbCancel)) return dialogs().confirm(text) ? mrOk : mrCancel;
    if (kind == mtError)
        dialogs().error(text);
    else if (kind == mtWarning)
        dialogs().warning(text);
    else
        dialogs().information(text);
    return mrOk;
}

} // namespace scripting
