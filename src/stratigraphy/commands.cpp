#include "stratigraphy/commands.h"

#include "stratigraphy/chart/stratchartform.h"
#include "stratigraphy/conop/conopform.h"
#include "stratigraphy/distributionfreeform.h"
#include "stratigraphy/rangeintervalform.h"
#include "stratigraphy/rasc/rankingform.h"
#include "stratigraphy/unitary/unitaryform.h"

WindowCommands stratigraphyCommands() {
    return {
        {"MenuItemUA", opens<TunitaryForm>},
        {"MenuItemRASC", opens<TrankingForm>},
        {"MenuItemCONOP", opens<TconopForm>},
        {"MenuItemRangeConf", opens<TrangeconfForm>},
        {"MenuItemRangeFree", opens<TrangefreeForm>},
        {"MenuItemStratchart", opens<TstratchartForm>, starts<TstratchartForm>},
    };
}
