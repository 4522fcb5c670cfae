/*
 * Ties the stratigraphic menu items to the windows that they open.
 */
#include "stratigraphy/commands.h"

#include "stratigraphy/chart/stratchartform.h"
#include "stratigraphy/conop/conopform.h"
#include "stratigraphy/distributionfreeform.h"
#include "stratigraphy/rangeintervalform.h"
#include "stratigraphy/rasc/rankingform.h"
#include "stratigraphy/unitary/unitaryform.h"

namespace stratigraphy {

// Each row pairs a menu item's name with the opener of one window class; the chart's row also has
// a `starts` entry for its class.
WindowCommands commands() {
    return {
        {"MenuItemUA", opens<unitary::TunitaryForm>},
        {"MenuItemRASC", opens<rasc::TrankingForm>},
        {"MenuItemCONOP", opens<conop::TconopForm>},
        {"MenuItemRangeConf", opens<TrangeconfForm>},
        {"MenuItemRangeFree", opens<TrangefreeForm>},
        {"MenuItemStratchart", opens<TstratchartForm>, starts<TstratchartForm>},
    };
}

} // namespace stratigraphy
