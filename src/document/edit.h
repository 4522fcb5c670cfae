// What the commands that change the sheet have in common: they are functions from a sheet and what is
// selected in it to the changed sheet.
#pragma once

#include "document/handover.h"
#include "document/numbertext.h"

#include <optional>

struct EditResult {
    std::optional<Sheet> sheet; // nothing: the command changes nothing
    QString message;            // tells the user why; beside a sheet it is a warning

    EditResult() = default;
    EditResult(Sheet changed) : sheet(std::move(changed)) {}
    static EditResult refused(const QString &message) {
        EditResult result;
        result.message = message;
        return result;
    }
};

inline constexpr char beyondNumbers[] = "The values are too large to compute with";

// Writes numbers to the cells from which the selected ones came. A cell whose number is missing stays.
// Refused when a number isn't finite.
EditResult writeBack(Sheet sheet, const Tmyarray &selected, const num::TarrayDD &numbers, int digits = 15);
