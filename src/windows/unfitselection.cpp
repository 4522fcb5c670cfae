#include "windows/unfitselection.h"

#include "document/wording.h"
#include "windows/workspace.h"

QString unfitColumns(const QString &message) {
    const Document &document = workspace().document;
    return unfitColumns(message, document.sheet(), document.selection());
}

QString unfitSamples(const QString &message, const Samples &samples) {
    const auto count = static_cast<int>(samples.size());
    if (count < 2 || !samplesAreGroups()) return unfitColumns(message);
    return unfitGroups(message + "; selected: " + counted(count, "group"));
}
