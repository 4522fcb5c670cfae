/*
 * Passes the workspace's current sheet and selection to the three-argument unfitColumns.
 */
#include "windows/unfitselection.h"

#include "windows/workspace.h"

QString unfitColumns(const QString &message) {
    const Document &document = workspace().document;
    return unfitColumns(message, document.sheet(), document.selection());
}
