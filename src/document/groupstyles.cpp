#include "document/groupstyles.h"

#include "document/colornames.h"

QList<GroupStyle> groupStyles(const Sheet &sheet, const Tmyarray &selected) {
    struct Shared {
        QString value;
        bool isSet = false, differs = false;

        void add(const QString &text) {
            differs = differs || (isSet && value != text);
            value = text;
            isSet = true;
        }
        QString orElse(const QString &standard) const { return isSet && !differs ? value : standard; }
    };
    QList<Shared> colors(selected.numgroups1), symbols(selected.numgroups1);
    for (int i = 1; i <= selected.numrows; ++i) {
        const int group = selected.group1nums[i];
        if (group == noGroup) continue;
        const int row = selected.firstrow + i - 1;
        colors[group - 1].add(colorName(rowColor(sheet.cell(row, colorColumn))));
        symbols[group - 1].add(validsymbol(sheet.cell(row, symbolColumn)));
    }
    QList<GroupStyle> styles;
    for (int group = 0; group < selected.numgroups1; ++group)
        styles.append({selected.group1names[group], colors[group].orElse(colorName(black)),
                       symbols[group].orElse(rowSymbols().first())});
    return styles;
}

Sheet withGroupStyle(Sheet sheet, const Tmyarray &selected, int group, int attribute, const QString &text) {
    for (int i = 1; i <= selected.numrows; ++i)
        if (selected.group1nums[i] == group) sheet.setCell(selected.firstrow + i - 1, attribute, text);
    return sheet;
}
