#include "sheet/filecommands.h"

#include "dialogs/dialogs.h"
#include "formats/native.h"
#include "formats/opening.h"
#include "formats/saving.h"
#include "sheet/importfileform.h"
#include "sheet/importsettingsform.h"

#include <QDir>
#include <QFileInfo>

static bool isUntouched(const Document &document) {
    return document.identity().path.isEmpty() && document.sheet() == Sheet();
}

bool FileCommands::mayDiscard() const {
    return !document.isChanged()
        || dialogs().confirm("There are unsaved changes. Do you really want to delete all?");
}

void FileCommands::newDocument() {
    if (mayDiscard()) document.commit(blankAfter(document.state()));
}

// ---- Opening ----

void FileCommands::open() {
    const QString path = dialogs().openFile(
        "Open", opendir,
        {"All files (*)", "DARV files (*.dat)", "Text files (*.txt)", "Excel files (*.xls)"});
    if (!path.isEmpty()) openfile(path);
}

void FileCommands::openfile(const QString &path) {
    if (!isUntouched(document) && !mayDiscard()) return;
    try {
        const auto wholeGrid = workbookStartsWithTypes(path);
        if (!wholeGrid) return read(path);
        getform<TimportsettingsForm>(owner).execute(
            *wholeGrid,
            [this, path](std::optional<TableStart> start) { start ? read(path, *start) : importText(path); });
    } catch (const Unreadable &problem) {
        dialogs().error(problem.message);
    }
}

void showNotices(const Notices &notices) {
    constexpr int mostLines = 20;
    const std::pair<Notice::Kind, void (Dialogs::*)(const QString &)> boxes[] = {
        {Notice::Kind::Error, &Dialogs::error},
        {Notice::Kind::Warning, &Dialogs::warning},
        {Notice::Kind::Information, &Dialogs::information}};
    for (const auto &[kind, box] : boxes) {
        QStringList lines;
        for (const Notice &notice : notices)
            if (notice.kind == kind) lines.append(notice.text);
        if (lines.size() > mostLines)
            lines = lines.mid(0, mostLines) << QString("... and %1 more").arg(lines.size() - mostLines);
        if (!lines.isEmpty()) (dialogs().*box)(lines.join(u'\n'));
    }
}

void FileCommands::read(const QString &path, TableStart workbookStart) {
    try {
        OpenedFile file = openFile(path, document.state(), workbookStart);
        document.commit(std::move(file.state));
        document.setChanged(false);
        opendir = QFileInfo(path).path();
        showNotices(file.notices);
    } catch (const Refused &reason) {
        if (!reason.message.isEmpty()) dialogs().error(reason.message);
        importText(path);
    } catch (const Unreadable &problem) {
        dialogs().error(problem.message);
    }
}

void FileCommands::importText(const QString &path) {
    opendir = QFileInfo(path).path();
    getform<TimportfileForm>(owner).execute(path, [this] { return isUntouched(document) || mayDiscard(); });
}

// ---- Saving ----

// False after an error box.
static bool write(const QString &base, const QList<OutputFile> &files) {
    const QString problem = saveFiles(base, files);
    if (!problem.isEmpty()) dialogs().error("Could not save the file: " + problem);
    return problem.isEmpty();
}

// The document is now what the file holds.
void FileCommands::setSaved(const QString &path, bool native) {
    const QFileInfo file(path);
    document.setIdentity({path, file.fileName(), native, file.lastModified()});
    document.setChanged(false);
}

void FileCommands::save() {
    const DocumentIdentity &identity = document.identity();
    if (identity.path.isEmpty() || !identity.native) return saveAs();
    const QFileInfo file(identity.path);
    if (file.exists() && file.lastModified() != identity.modified
        && !dialogs().confirm(file.fileName()
                              + " has changed since you opened or saved it here. Do you want to replace it?"))
        return;
    if (write(identity.path, {{"", writeNative(document.state())}})) setSaved(identity.path, true);
}

// In "core 2.1" nothing is an extension.
void FileCommands::saveAs() {
    const QList<SaveFormat> &formats = saveFormats();
    QStringList filters;
    for (const SaveFormat &format : formats) filters.append(format.filter);
    const QFileInfo current(document.identity().path);
    const QString folder = document.identity().path.isEmpty() ? savedir : current.path();
    QString name = withoutExtension(current.fileName());
    if (!name.isEmpty()) name += formats.first().extension; // which the dialog changes with the format
    QString proposed = QDir(folder).filePath(name);
    for (;;) {
        const auto choice = dialogs().saveFile("Save as", proposed, filters);
        if (choice.path.isEmpty()) return;

        const SaveFormat &format = formats[choice.filter];
        const QString base = withoutExtension(choice.path);
        QList<OutputFile> files;
        try {
            files = format.write(document.state(), document.selection());
        } catch (const Unwritable &reason) {
            dialogs().error(reason.message);
            return;
        }
        QStringList paths;
        for (const OutputFile &file : files) paths.append(base + file.extension);
        if (!mayReplace(paths)) {
            proposed = paths.first();
            continue;
        }
        if (!write(base, files)) return;

        savedir = QFileInfo(base).path();
        if (format.standsFor(document.state()))
            setSaved(base + format.extension, &format == &formats.first());
        else if (paths.contains(document.identity().path)) // a RASC set has a ".dat" file too
            document.setChanged(true);
        return;
    }
}
