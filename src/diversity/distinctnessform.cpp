/*
 * Reads samples with the groups of their taxa, and shows diversity and distinctness with limits
 * for each sample. read refuses a table without groups, warns of levels in doubtful order or of
 * mere names, and packs samples and levels together; compute passes them to taxonomicDistinctness,
 * and fill writes the results.
 */
#include "diversity/distinctnessform.h"

#include "diversity/taxatable.h"
#include "windows/notices.h"
#include "windows/unfitselection.h"

namespace diversity {

static int groupCount(const num::TarrayI &groups) {
    int count = 0;
    // Takes the largest group number as the count, which holds for groups numbered from 1 without
    // gaps.
    for (const int group : groups)
        if (group != noGroup) count = std::max(count, group);
    return count;
}

// Levels that begin with the lowest never get more groups; each unknown one may be a group of its own.
static void warnOfOrder(const Classification &levels, const QStringList &names) {
    int fewest = std::numeric_limits<int>::max();
    QString coarsest;
    for (qsizetype k = 0; const num::TarrayI &groups : levels) {
        const QString name = names[k++];
        const auto unknown = static_cast<int>(std::ranges::count(groups, noGroup));
        const int known = groupCount(groups);
        // Only the known groups are held against the most that an earlier level can have. After 4
        // known and 3 unknown, a level of 6 isn't reported, but one of 8 is.
        if (known > fewest)
            return notice(name + " has more groups than " + coarsest
                          + " before it: the lowest level must come first");
        if (known + unknown >= fewest) continue;
        fewest = known + unknown;
        coarsest = name;
    }
}

// As a level, the names of the taxa would only make all distances longer by 1.
static void warnOfNames(const Classification &levels, const QStringList &names) {
    for (qsizetype k = 0; const num::TarrayI &groups : levels) {
        const QString name = names[k++];
        const auto unknown = static_cast<int>(std::ranges::count(groups, noGroup));
        const int known = groupCount(groups);
        // For groups without gaps, the sum reaches the number of taxa only if no two share one: 6
        // taxa with 5 groups and 1 unknown. A single known group among unknown ones would reach it
        // too, and is let pass.
        if (known > 1 && known + unknown == groups.size())
            return notice("If " + name
                          + " holds the taxa's own names, it is no level: give it the type String (Column "
                            "attributes)");
    }
}

TdistinctForm::TdistinctForm() : Analysis("Taxonomic distinctness with pooled 95% conf.") {
    distinctGrid = addGrid();
}

std::optional<ClassifiedSamples> TdistinctForm::read() {
    const auto array = gettaxatable({2, "At least 2 rows must be selected"}, {}, {EmptyColumns::Levels});
    if (!array) return std::nullopt;
    if (array->numgroups == 0) return refuse(unfitColumns("At least one Group column must be included"));
    Classification levels;
    QStringList names;
    // Names and levels are filled in step, as both warnings find a level's name by its position.
    for (int g = 0; g < array->numgroups; ++g) {
        levels.push_back((*array).*groupFields[g].nums);
        names.append((*array).*groupFields[g].name);
    }
    warnOfOrder(levels, names);
    warnOfNames(levels, names);
    // Relies on the refusal above: without a group column, first(1) would ask for more names than
    // there are.
    showRoles(
        {{"lowest level", names.first(1)}, {"higher levels", names.mid(1)}, {"samples", array->colnames}});
    return ClassifiedSamples{abundancesOf(*array), levels};
}

void TdistinctForm::compute() {
    run(
        [](const ClassifiedSamples &data, num::Task &task) {
            warnOfInvalidLimits(data.samples, task);
            return taxonomicDistinctness(data.samples, data.levels, task);
        },
        [this](const auto &results) { fill(results); });
}

void TdistinctForm::fill(const std::vector<std::optional<Distinctness>> &results) {
    distinctGrid->setSize(7, 1 + static_cast<int>(results.size()));
    int row = 0;
    for (const char *caption :
         {"Diversity", "Lower limit", "Upper limit", "Distinctness", "Lower limit", "Upper limit"})
        distinctGrid->setCell(++row, 0, caption);
    for (std::size_t i = 0; i < results.size(); ++i) {
        // Stays empty for a sample of fewer than two taxa, whose column then gets its name and no
        // values.
        num::TarrayD values;
        if (const auto &r = results[i])
            values = {r->diversity,    r->diversityLimits.lower,    r->diversityLimits.upper,
                      r->distinctness, r->distinctnessLimits.lower, r->distinctnessLimits.upper};
        distinctGrid->setColumn(static_cast<int>(i) + 1, data().samples[i].name, values, 4);
    }
}

} // namespace diversity
