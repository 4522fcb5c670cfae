#include "diversity/taxatable.h"

namespace diversity {

std::optional<Tmyarray> gettaxatable(const AtLeast &taxa, const AtLeast &samples, ColumnUse use) {
    auto array = getarray(use);
    if (!array) return std::nullopt;
    if (array->numcolumns < samples.count) return refuse(samples.message);
    if (array->numrows < taxa.count) return refuse(taxa.message);
    return array;
}

std::optional<Samples> getabundances(const AtLeast &taxa, const AtLeast &samples, ColumnUse use) {
    const auto array = gettaxatable(taxa, samples, use);
    return array ? std::optional(abundancesOf(*array)) : std::nullopt;
}

bool areCountable(const Samples &samples) {
    if (std::ranges::all_of(samples,
                            [](const Sample &sample) { return sumOf(sample.values) <= mostCounted; }))
        return true;
    refuse("Too many individuals in a column");
    return false;
}

bool areInhabited(const Samples &samples) {
    if (std::ranges::all_of(samples, [](const Sample &sample) { return sumOf(sample.values) > 0; }))
        return areCountable(samples);
    refuse("A column contains all zero or negative values");
    return false;
}

} // namespace diversity
