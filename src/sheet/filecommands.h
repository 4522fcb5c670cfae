// The commands of the File menu that make, open and save documents.
#pragma once

#include "formats/delimited.h"
#include "formats/outcome.h"

#include <QString>

class Document;
class QObject;

void showNotices(const Notices &notices); // one box for each kind

class FileCommands {
public:
    // `owner`: the import windows end with it.
    FileCommands(Document &document, QObject &owner) : document(document), owner(owner) {}

    void newDocument();
    void open();
    void openfile(const QString &path);
    void save();
    void saveAs();

private:
    bool mayDiscard() const; // asks when there are unsaved changes
    void read(const QString &path, TableStart workbookStart = {});
    void importText(const QString &path);
    void setSaved(const QString &path, bool native);

    Document &document;
    QObject &owner;
    QString opendir, savedir; // folders of the last file opened and saved
};
