/*
 * Runs a script against the program: it joins the standard library with routines for output,
 * dialogs, the sheet and graphs, then executes the source. `Run` is the engine's link to the
 * program, through which it writes, gets random generators and serves events. Output gathers in
 * the form and appears whenever `serve` flushes it and once more at the end.
 */
#include "scripting/scriptrun.h"

#include "scripting/dialogroutines.h"
#include "scripting/engine/engine.h"
#include "scripting/graphroutines.h"
#include "scripting/library/numericarrays.h"
#include "scripting/library/tables.h"
#include "scripting/scriptoutputform.h"
#include "scripting/sheetroutines.h"

#include <QCoreApplication>

namespace scripting {

namespace {

// Keeps references to the output and to `stopAsked`, so both must outlive it. The borrowed
// generators go back in the destructor, even if the run ends by an exception.
class Run : public Host {
public:
    Run(TscriptoutputForm &output, const std::function<bool()> &stopAsked)
        : output(output), stopAsked(stopAsked), loan(workspace().borrowGenerators()) {}
    ~Run() override { workspace().giveBack(loan); }

    void write(const QString &text) override { output.text->write(text); }
    num::Generators &generators() override { return loan.generators; }

    bool serve() override {
        // Flushing first lets the events that follow paint the new output. The answer false asks
        // for the run to end.
        output.flush();
        QCoreApplication::processEvents();
        return !stopAsked();
    }

private:
    TscriptoutputForm &output;
    const std::function<bool()> &stopAsked;
    Workspace::Loan loan;
};

void textoutProc(OutputText &text, const Call &call) {
    // Output starts on a line of its own, even if earlier writing left one unfinished.
    text.endLine();
    if (!call[0].isArray()) {
        text.write(call.text(0));
        return text.write(u"\n");
    }
    const Array &a = call[0].toArray();
    // Arrays are counted from 1. One dimension gives a value per line; otherwise a row is a line
    // with a tab after each value, the last included.
    for (int i = 1; i <= rowsOf(a); ++i) {
        if (a.dimensions() == 1)
            text.write(a.at(i).toText());
        else
            for (int j = 1; j <= columnsOf(a); ++j) text.write(a.at(i, j).toText() + u'\t');
        text.write(u"\n");
        call.machine.poll();
    }
}

// The routines hold references to both views, which must outlive the library.
void addOutput(Library &library, OutputText &text, OutputTable &table) {
    library.addRoutines({
        {"textout", 1, [&](const Call &c) { textoutProc(text, c); }},
        {"cleartext", 0, [&](const Call &) { text.erase(); }},
        {"tablesize", 2, [&](const Call &c) { table.setCounts(c.integer(0), c.integer(1)); }},
        {"tableout", 3, [&](const Call &c) { table.write(c.integer(0), c.integer(1), c.text(2)); }},
    });
}

} // namespace

std::optional<Error> runScript(const QString &source, TscriptoutputForm &output,
                               const std::function<bool()> &stopAsked) {
    Document &document = workspace().document;
    document.endEdits();

    Run run(output, stopAsked);
    // These objects are declared before the library because its routines refer to them; they are
    // therefore destroyed after it.
    DialogRoutines messages;
    SheetRoutines sheet(document, messages);
    GraphRoutines graph(*output.graph, messages);

    Library library = standardLibrary();
    library.addClasses({"TscriptForm", "TButton", "TEdit", "TLabel", "TCheckBox"});
    addOutput(library, *output.text, *output.table);
    messages.addTo(library);
    sheet.addTo(library);
    graph.addTo(library);

    const std::optional<Error> error = execute(source, library, run);
    // An error arrives as a value, so these steps follow a failed script too, and cells set before
    // the failure are kept.
    sheet.commit();
    output.flush();
    graph.redrawgraphic();
    return error;
}

} // namespace scripting
