/*
 * Reads and writes a script's text file through a QFile, turning each failure into a script error
 * that names the file. The three ways of opening go through `open`, and reading and writing first
 * check that the mode allows them. Lines are gathered in pieces, so that a very long one can be
 * stopped on the way.
 */
#include "scripting/engine/textfile.h"

#include "scripting/engine/machine.h"

namespace scripting {

namespace {

constexpr qint64 chunk = 4096;
constexpr double bytesOfQFile = 500;

} // namespace

TextFile::TextFile(const QString &path)
    : allotment(bytesOfQFile + 2 * static_cast<double>(path.size())), file(path) {}

void TextFile::reset() {
    open(QIODevice::ReadOnly);
    // A UTF-8 byte order mark is skipped, or it would become the first character of the first
    // line.
    const QByteArray byteOrderMark = "\xEF\xBB\xBF";
    if (file.peek(byteOrderMark.size()) == byteOrderMark) file.skip(byteOrderMark.size());
}

void TextFile::rewrite() { open(QIODevice::WriteOnly | QIODevice::Unbuffered); }
void TextFile::append() { open(QIODevice::Append | QIODevice::ExistingOnly | QIODevice::Unbuffered); }

void TextFile::open(QIODevice::OpenMode mode) {
    if (file.fileName().isEmpty()) fail("The file has no name; AssignFile gives it one");
    // QFile refuses to open a file that is already open, so a second `reset` or `rewrite` starts
    // by closing.
    file.close();
    if (!file.open(mode)) failTo("open");
}

void TextFile::close() {
    if (!file.isOpen()) fail("The file is not open");
    file.close();
}

bool TextFile::atEnd() {
    if (!file.isReadable()) fail("The file is not open for reading");
    char next = 0;
    const qint64 count = file.peek(&next, 1);
    if (count < 0) failTo("read");
    return count == 0;
}

QString TextFile::readLine(Machine &machine) {
    QByteArray line;
    while (!line.endsWith('\n') && !atEnd()) {
        machine.poll(); // a line may never end
        checkRoom(4 * static_cast<double>(line.size()));
        const QByteArray more = file.readLine(chunk);
        if (more.isEmpty()) failTo("read");
        line += more;
    }
    // The line feed goes first, as a carriage return can stand just before it.
    if (line.endsWith('\n')) line.chop(1);
    if (line.endsWith('\r')) line.chop(1);
    return QString::fromUtf8(line);
}

void TextFile::write(const QString &text) {
    if (!file.isWritable()) fail("The file is not open for writing");
    const QByteArray bytes = text.toUtf8();
    if (file.write(bytes) != bytes.size()) failTo("write");
}

void TextFile::failTo(const char *action) const {
    fail(QString("Could not %1 '%2': %3").arg(action, file.fileName().left(1000), file.errorString()));
}

} // namespace scripting
