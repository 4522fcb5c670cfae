// What the commands that change the sheet have in common: they are functions from a sheet and what is
// selected in it to the changed sheet.
#pragma once

#include "document/handover.h"
#include "document/numbertext.h"

#include <optional>

struct EditResult {
    std::optional<Sheet> sheet; // nothing: the command changes nothing
    QString message;            // tells the user why; beside a sheet it is a warning
    QString question;           // comes first when other data would be lost

    EditResult() = default;
    EditResult(Sheet changed, const QString &warning = {}) : sheet(std::move(changed)), message(warning) {}
    static EditResult refused(const QString &message) {
        EditResult result;
        result.message = message;
        return result;
    }
};

// The result of a command that read only these cells but may have written to others: the user is asked before
// data there are lost.
EditResult overwriting(const Sheet &before, Sheet after, const QList<int> &columns, int top, int bottom);
EditResult overwriting(const Sheet &before, Sheet after, const Tmyarray &read);

inline constexpr char beyondNumbers[] = "The values are too large to compute with";

// Writes numbers to the cells from which the selected ones came. A cell whose number is missing stays.
// Refused when a number isn't finite.
EditResult writeBack(Sheet sheet, const Tmyarray &selected, const num::TarrayDD &numbers, int digits = 15);
