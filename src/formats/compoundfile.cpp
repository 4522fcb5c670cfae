/*
 * Writes and reads containers in which a stream is cut into sectors, and an allocation table gives
 * for each sector the number of the next. For writing, compoundFile pads the stream, lets Layout
 * work out where each part lies, and then writes the parts in just that order, as the sector
 * numbers rest on it. For reading, CompoundReader gathers the allocation table, follows it to the
 * directory, and looks up a stream there by name. Both sides use the same byte offsets, so a
 * change to one must be made in the other.
 */
#include "formats/compoundfile.h"

#include "formats/littleendian.h"

#include <QDataStream>
#include <QIODevice>

#include <algorithm>

// It contains no zero byte, so startsWith compares its full length.
static const char *const signature = "\xD0\xCF\x11\xE0\xA1\xB1\x1A\xE1";

// ---- Writing ----

namespace {

constexpr int sectorSize = 512;
constexpr int entriesPerSector = sectorSize / 4;
constexpr int headerEntries = 109;   // allocation sectors listed in the header; lists hold the others
constexpr int smallestStream = 4096; // shorter ones would need a container of their own
constexpr quint32 freeSector = 0xFFFFFFFF, endOfChain = 0xFFFFFFFE, allocationSector = 0xFFFFFFFD,
                  listSector = 0xFFFFFFFC;

// Rounds up: 513 bytes need 2 sectors of 512.
int sectors(qint64 count, int perSector) { return static_cast<int>((count + perSector - 1) / perSector); }

// Which sectors hold what, in this order.
struct Layout {
    explicit Layout(qsizetype streamSize) : stream(sectors(streamSize, sectorSize)) {
        // The allocation table has entries for its own sectors and for the lists too, so its size
        // depends on itself and is repeated until it stays the same. A stream of 127 sectors plus
        // the directory needs 128 entries, or 1 sector; that sector makes 129 entries, or 2
        // sectors; then 130 still fit in 2.
        for (int before = -1; before != allocation;) {
            before = allocation;
            allocation = sectors(qint64(stream) + directory + allocation + lists, entriesPerSector);
            lists = sectors(std::max(0, allocation - headerEntries), entriesPerSector - 1);
        }
    }

    int stream, directory = 1, allocation = 0, lists = 0;
    int firstAllocation() const { return stream + directory; }
    int firstList() const { return firstAllocation() + allocation; }
};

void fill(QDataStream &out, int count, quint32 value) {
    for (int i = 0; i < count; ++i) out << value;
}

// The fields before the loop take 76 bytes and the 109 sector numbers 436, which fills the 512
// bytes of a sector. The stream begins at sector 0, so its length in sectors is also the number of
// the directory's sector.
void writeHeader(QDataStream &out, const Layout &layout) {
    out.writeRawData(signature, 8);
    fill(out, 4, 0);
    out << quint16(0x3E) << quint16(3) << quint16(0xFFFE) << quint16(9) << quint16(6) << quint16(0);
    out << quint32(0) << quint32(0) << quint32(layout.allocation) << quint32(layout.stream) << quint32(0);
    out << quint32(smallestStream) << endOfChain << quint32(0);
    out << (layout.lists ? quint32(layout.firstList()) : endOfChain) << quint32(layout.lists);
    for (int i = 0; i < headerEntries; ++i)
        out << (i < layout.allocation ? quint32(layout.firstAllocation() + i) : freeSector);
}

// An entry takes 128 bytes, with the start at byte 116 and the size at byte 120, where the reader
// expects them. The length of the name is in bytes and includes a closing zero: 8 characters give
// 18. A name may have at most 31 characters for that zero to fit.
void writeEntry(QDataStream &out, const QString &name, int type, quint32 child, quint32 start, quint32 size) {
    for (int i = 0; i < 32; ++i) out << quint16(i < name.size() ? name[i].unicode() : 0);
    out << quint16(name.isEmpty() ? 0 : 2 * (name.size() + 1)) << quint8(type) << quint8(1);
    out << freeSector << freeSector << child;
    fill(out, 9, 0); // identifier, flags and times
    out << start << size << quint32(0);
}

// Four entries fill the one sector that Layout reserves. The root refers to its child by entry
// number, and the stream is entry 1.
void writeDirectory(QDataStream &out, const QString &name, qsizetype size) {
    writeEntry(out, "Root Entry", 5, 1, endOfChain, 0);
    writeEntry(out, name, 2, freeSector, 0, static_cast<quint32>(size));
    writeEntry(out, "", 0, freeSector, 0, 0);
    writeEntry(out, "", 0, freeSector, 0, 0);
}

// For every sector the one that follows it.
void writeAllocation(QDataStream &out, const Layout &layout) {
    // Entry i - 1 holds i, so each sector of the stream leads to the next, and the last gets the
    // end mark. The directory needs just an end mark, being one sector long.
    for (int i = 1; i < layout.stream; ++i) out << quint32(i);
    out << endOfChain << endOfChain; // of the stream and of the directory
    fill(out, layout.allocation, allocationSector);
    fill(out, layout.lists, listSector);
    const int used = layout.firstList() + layout.lists;
    fill(out, layout.allocation * entriesPerSector - used, freeSector);
}

void writeLists(QDataStream &out, const Layout &layout) {
    // The header has listed the first 109 allocation sectors, so the lists go on from there. Each
    // holds 127 numbers and, in its last 4 bytes, the sector of the next list.
    int next = headerEntries;
    for (int list = 1; list <= layout.lists; ++list) {
        for (int i = 1; i < entriesPerSector; ++i, ++next)
            out << (next < layout.allocation ? quint32(layout.firstAllocation() + next) : freeSector);
        out << (list < layout.lists ? quint32(layout.firstList() + list) : endOfChain);
    }
}

} // namespace

// The stream is padded with zeros to whole sectors and at least 4096 bytes, and the directory
// states the padded size: 5000 bytes become 5120. Whoever reads the stream gets the zeros as well.
QByteArray compoundFile(const QString &name, const QByteArray &stream) {
    QByteArray content = stream;
    content.resize(
        std::max<qsizetype>(smallestStream, (stream.size() + sectorSize - 1) / sectorSize * sectorSize), 0);
    const Layout layout(content.size());
    QByteArray file;
    QDataStream out(&file, QIODevice::WriteOnly);
    // QDataStream writes big-endian unless told otherwise, so this must come before the first
    // number.
    out.setByteOrder(QDataStream::LittleEndian);
    writeHeader(out, layout);
    out.writeRawData(content.constData(), static_cast<int>(content.size()));
    writeDirectory(out, name, content.size());
    writeAllocation(out, layout);
    writeLists(out, layout);
    return file;
}

// ---- Reading ----

namespace {

class CompoundReader {
public:
    // The order matters: the sector size is needed to read the allocation table, and the table to
    // follow the chain of the directory.
    explicit CompoundReader(const QByteArray &file) : file(file) {
        if (!file.startsWith(signature)) throw Unreadable{"The file is no Excel workbook"};
        const int shift = numberAt<quint16>(file, 0x1E), miniShift = numberAt<quint16>(file, 0x20);
        if ((shift != 9 && shift != 12) || miniShift != 6)
            throw Unreadable{"The file is damaged: sector size"};
        sector = qsizetype(1) << shift;
        readAllocation();
        directory = chain(numberAt<quint32>(file, 0x30));
    }

    QByteArray stream(const QStringList &names) const {
        constexpr qsizetype entrySize = 128;
        // Starts behind the root entry, which is no stream.
        for (qsizetype entry = entrySize; entry < directory.size(); entry += entrySize) {
            // The stated length is in bytes with the closing zero, so 18 gives 8 characters. The
            // limit keeps a damaged length within the name's 32 units; an unused entry with length
            // 0 gives -1 and thus an empty name.
            const int length = std::min<int>(numberAt<quint16>(directory, entry + 64) / 2, 32) - 1;
            QString name;
            for (int i = 0; i < length; ++i) name += QChar(numberAt<quint16>(directory, entry + 2 * i));
            if (names.contains(name, Qt::CaseInsensitive)) return content(entry);
        }
        throw Unreadable{"The file is no Excel workbook"};
    }

private:
    QByteArrayView sectorAt(quint32 number) const {
        // The header takes the place of one sector, so sector 0 starts at one sector size. The
        // last sector may be cut short by the end of the file.
        const qsizetype start = (qsizetype(number) + 1) * sector;
        if (start >= file.size()) throw Unreadable{"The file is damaged: it ends too early"};
        return QByteArrayView(file).sliced(start, std::min(sector, file.size() - start));
    }

    void readAllocation() {
        QByteArray sectorNumbers = file.mid(0x4C, 4 * headerEntries);
        quint32 list = numberAt<quint32>(file, 0x44);
        // The number of sectors in the file limits the steps, so lists that refer back to each
        // other come to an end. Numbers from listSector up are marks, not sectors.
        for (qsizetype left = file.size() / sector; list < listSector && left > 0; --left) {
            const QByteArrayView numbers = sectorAt(list);
            // The last 4 bytes lead to the next list and must not be taken for an allocation
            // sector.
            sectorNumbers += numbers.chopped(std::min<qsizetype>(4, numbers.size()));
            list = numberAt<quint32>(numbers, sector - 4);
        }
        for (qsizetype i = 0; i + 4 <= sectorNumbers.size(); i += 4)
            if (const auto number = numberAt<quint32>(sectorNumbers, i); number < listSector)
                allocation += sectorAt(number);
    }

    // The sectors that follow each other from the first on.
    QByteArray chain(quint32 number) const {
        QByteArray bytes;
        while (number < listSector) {
            // A chain without repeats cannot hold more bytes than the file, so a longer one must
            // have come back to a sector it had passed.
            if (bytes.size() > file.size()) throw Unreadable{"The file is damaged: it goes round in circles"};
            bytes += sectorAt(number);
            number = numberAt<quint32>(allocation, 4 * qsizetype(number));
        }
        return bytes;
    }

    // Small streams share one, in sectors of their own.
    QByteArray content(qsizetype entry) const {
        const auto start = numberAt<quint32>(directory, entry + 116);
        const auto size = numberAt<quint32>(directory, entry + 120);
        if (size >= smallestStream) return chain(start).left(size);
        constexpr qsizetype miniSector = 64;
        // The start in the root entry leads to the shared stream, which is divided into pieces of
        // 64 bytes; piece 3 begins at byte 192. A table of its own, found through the header,
        // gives the order of the pieces.
        const QByteArray shared = chain(numberAt<quint32>(directory, 116));
        const QByteArray next = chain(numberAt<quint32>(file, 0x3C));
        QByteArray bytes;
        for (quint32 number = start; number < listSector && bytes.size() < size;
             number = numberAt<quint32>(next, 4 * qsizetype(number)))
            bytes += shared.mid(number * miniSector, miniSector);
        return bytes.left(size);
    }

    // A reference, so the file must outlive the reader.
    const QByteArray &file;
    qsizetype sector = 0;
    QByteArray allocation, directory;
};

} // namespace

QByteArray streamOf(const QByteArray &file, const QStringList &names) {
    return CompoundReader(file).stream(names);
}
