// Colours a script by the tokens of the engine's own scanner.
#pragma once

#include "scripting/engine/scanner.h"

#include <QSyntaxHighlighter>

namespace scripting {

class ScriptHighlighter : public QSyntaxHighlighter {
public:
    using QSyntaxHighlighter::QSyntaxHighlighter;

    // Reads `text` within the comments that the lines before the block leave open.
    static Scanner scannerFor(const QTextBlock &block, const QString &text);

private:
    void highlightBlock(const QString &text) override;
};

} // namespace scripting
