/*
 * Gives the units of the geological time scale their colours, from one table that is searched by
 * name. Units of all ranks, from eons down to ages, share the table, so a name can stand for one
 * unit only. A unit doesn't inherit the colour of the larger one it belongs to: each needs its own
 * entry, and a name without one comes out white. The entries hold red, green and blue alone, and
 * the function adds the opacity to whatever it finds, so a new entry needs just six hexadecimal
 * digits.
 */
#include "stratigraphy/chart/zonecolors.h"

#include <QHash>

namespace stratigraphy {

// The hash is built at the first call and kept until the program ends, so later calls only search
// it. The name must match a key letter by letter: "Permian" yields 0xFFF04028, but "permian" or
// "Permian" with a space after it yields white, 0xFFFFFFFF, and so does "Viséan", since the key
// has no accent. Callers have to trim names themselves. Two spellings of one unit need two
// entries, as "Ediacarian" and "Ediacaran" have. If a key were listed twice, the later colour
// would win. The top byte is set at the end because an ARGB colour with zero there is transparent.
Argb zonecolor(const QString &name) {
    // clang-format off
    static const QHash<QString, Argb> zonecolors{
        {"Hadean", 0xAE027E},             {"Eoarchean", 0xDA037F},          {"Paleoarchean", 0xF4449F},
        {"Mesoarchean", 0xF768A9},        {"Neoarchean", 0xF99BC1},         {"Archean", 0xF0047F},
        {"Siderian", 0xF74F7C},           {"Rhyacian", 0xF75B89},           {"Orosirian", 0xF76898},
        {"Statherian", 0xF875A7},         {"Paleoproterozoic", 0xF74370},   {"Calymmian", 0xFDC07A},
        {"Ectasian", 0xFDCC8A},           {"Stenian", 0xFED99A},            {"Mesoproterozoic", 0xFDB462},
        {"Tonian", 0xFEBF4E},             {"Cryogenian", 0xFECC5C},         {"Ediacarian", 0xFED96A},
        {"Ediacaran", 0xFED96A},          {"Neoproterozoic", 0xFEB342},     {"Proterozoic", 0xF73563},
        {"Precambrian", 0xF73563},        {"Fortunian", 0x99B575},          {"Stage 2", 0xA6BA80},
        {"Stage 3", 0xA6C583},            {"Stage 4", 0xB3CA8E},            {"Stage 5", 0xB3D492},
        {"Drumian", 0xBFD99D},            {"Guzhangian", 0xCCDFAA},         {"Paibian", 0xCCEBAE},
        {"Jiangshanian", 0xD9F0BB},       {"Stage 10", 0xE6F5C9},           {"Terreneuvian", 0x8CB06C},
        {"Series 2", 0x99C078},           {"Series 3", 0xA6CF86},           {"Furongian", 0xB3E095},
        {"Cambrian", 0x7FA056},           {"Tremadocian", 0x33A97E},        {"Floian", 0x41B087},
        {"Lower Ordovician", 0x1A9D6F},   {"Dapingian", 0x66C092},          {"Darriwilian", 0x74C69C},
        {"Middle Ordovician", 0x4DB47E},  {"Sandbian", 0x8CD094},           {"Katian", 0x99D69F},
        {"Hirnantian", 0xA6DBAB},         {"Upper Ordovician", 0x7FCA93},   {"Ordovician", 0x009270},
        {"Rhuddanian", 0xA6DCB5},         {"Aeronian", 0xB3E1C2},           {"Telychian", 0xBFE6CF},
        {"Llandovery", 0x99D7B3},         {"Sheinwoodian", 0xBFE6C3},       {"Homerian", 0xCCEBD1},
        {"Wenlock", 0xB3E1C2},            {"Gorstian", 0xCCECDD},           {"Ludfordian", 0xD9F0DF},
        {"Ludlow", 0xBFE6CF},             {"Pridoli", 0xE6F5E1},            {"Silurian", 0xB3E1B6},
        {"Lochkovian", 0xE5B75A},         {"Pragian", 0xE5C468},            {"Emsian", 0xE5D075},
        {"Lower Devonian", 0xE5AC4D},     {"Eifelian", 0xF1D576},           {"Givetian", 0xF1E185},
        {"Middle Devonian", 0xF1C868},    {"Frasnian", 0xF2EDAD},           {"Famennian", 0xF2EDC5},
        {"Upper Devonian", 0xF1E19D},     {"Devonian", 0xCB8C37},           {"Tournaisian", 0x8CB06C},
        {"Visean", 0xA6B96C},             {"Serpukhovian", 0xBFC26B},       {"Lower Mississippian", 0x80AB6C},
        {"Middle Mississippian", 0x99B46C}, {"Upper Mississippian", 0xB3BE6C}, {"Mississippian", 0x678F66},
        {"Bashkirian", 0x99C2B5},         {"Moscovian", 0xB3CBB9},          {"Kasimovian", 0xBFD0C5},
        {"Gzhelian", 0xCCD4C7},           {"Lower Pennsylvanian", 0x8CBEB4}, {"Middle Pennsylvanian", 0xA6C7B7},
        {"Upper Pennsylvanian", 0xBFD0BA}, {"Pennsylvanian", 0x99C2B5},      {"Carboniferous", 0x67A599},
        {"Asselian", 0xE36350},           {"Sakmarian", 0xE36F5C},          {"Artinskian", 0xE37B68},
        {"Kungurian", 0xE38776},          {"Cisuralian", 0xEF5845},         {"Roadian", 0xFB8069},
        {"Wordian", 0xFB8D76},            {"Capitanian", 0xFB9A85},         {"Guadalupian", 0xFB745C},
        {"Wuchiapingian", 0xFCB4A2},      {"Changhsingian", 0xFCC0B2},      {"Lopingian", 0xFBA794},
        {"Permian", 0xF04028},            {"Paleozoic", 0x99C08D},          {"Induan", 0xA4469F},
        {"Olenekian", 0xB051A5},          {"Lower Triassic", 0x983999},     {"Anisian", 0xBC75B7},
        {"Ladinian", 0xC983BF},           {"Middle Triassic", 0xB168B1},    {"Carnian", 0xC99BCB},
        {"Norian", 0xD6AAD3},             {"Rhaetian", 0xE3B9DB},           {"Upper Triassic", 0xBD8CC3},
        {"Triassic", 0x812B92},           {"Hettangian", 0x4EB3D3},         {"Sinemurian", 0x67BCD8},
        {"Pliensbachian", 0x80C5DD},      {"Toarcian", 0x99CEE3},           {"Lower Jurassic", 0x42AED0},
        {"Aalenian", 0x9AD9DD},           {"Bajocian", 0xA6DDE0},           {"Bathonian", 0xB3E2E3},
        {"Callovian", 0xBFE7E5},          {"Middle Jurassic", 0x80CFD8},    {"Oxfordian", 0xBFE7F1},
        {"Kimmeridgian", 0xCCECF4},       {"Tithonian", 0xD9F1F7},          {"Upper Jurassic", 0xB3E3EE},
        {"Jurassic", 0x34B2C9},           {"Berriasian", 0x8CCD60},         {"Valanginian", 0x99D36A},
        {"Hauterivian", 0xA6D975},        {"Barremian", 0xB3DF7F},          {"Aptian", 0xBFE48A},
        {"Albian", 0xCCEA97},             {"Lower Cretaceous", 0x8CCD57},   {"Cenomanian", 0xB3DE53},
        {"Turonian", 0xBFE35D},           {"Coniacian", 0xCCE968},          {"Santonian", 0xD9EF74},
        {"Campanian", 0xE6F47F},          {"Maastrichtian", 0xF2FA8C},      {"Upper Cretaceous", 0xA6D84A},
        {"Cretaceous", 0x7FC64E},         {"Mesozoic", 0x67C5CA},           {"Danian", 0xFDB462},
        {"Selandian", 0xFEBF65},          {"Thanetian", 0xFDBF6F},          {"Paleocene", 0xFDA75F},
        {"Ypresian", 0xFCA773},           {"Lutetian", 0xFCB482},           {"Bartonian", 0xFDC091},
        {"Priabonian", 0xFDCDA1},         {"Eocene", 0xFDB46C},             {"Rupelian", 0xFED99A},
        {"Chattian", 0xFEE6AA},           {"Oligocene", 0xFDC07A},          {"Paleogene", 0xFD9A52},
        {"Aquitanian", 0xFFFF33},         {"Burdigalian", 0xFFFF41},        {"Langhian", 0xFFFF4D},
        {"Serravallian", 0xFFFF59},       {"Tortonian", 0xFFFF66},          {"Messinian", 0xFFFF73},
        {"Miocene", 0xFFFF00},            {"Zanclean", 0xFFFFB3},           {"Piacenzian", 0xFFFFBF},
        {"Pliocene", 0xFFFF99},           {"Neogene", 0xFFE619},            {"Gelasian", 0xFFEDB3},
        {"Calabrian", 0xFFF2BA},          {"Ionian", 0xFFF2C7},             {"Upper Pleistocene", 0xFFF2D3},
        {"Pleistocene", 0xFFF2AE},        {"Holocene", 0xFEF2E0},           {"Quaternary", 0xF9F97F},
        {"Cenozoic", 0xF2F91D},           {"Phanerozoic", 0x9AD9DD},
    };
    // clang-format on
    return 0xFF000000 | zonecolors.value(name, 0xFFFFFF);
}

} // namespace stratigraphy
