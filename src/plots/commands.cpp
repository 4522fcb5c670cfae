/*
 * Ties the names of the plotting commands to the windows they open. The table is the only place
 * here that knows all the window classes, so a new plot needs its header above and an entry below.
 */
#include "plots/commands.h"

#include "plots/basketform.h"
#include "plots/boxplotform.h"
#include "plots/bubbleplotform.h"
#include "plots/graphform.h"
#include "plots/histogramform.h"
#include "plots/matrixplotform.h"
#include "plots/mosaicform.h"
#include "plots/normalprobabilityform.h"
#include "plots/percentilesform.h"
#include "plots/piechartform.h"
#include "plots/scatter3dform.h"
#include "plots/stackedchartform.h"
#include "plots/surfaceform.h"
#include "plots/ternaryform.h"
#include "plots/xyerrorbarsform.h"
#include "plots/xygraphform.h"

namespace plots {

WindowCommands commands() {
    // The basket alone has a third entry, which starts its window ahead of its command: the
    // constructor sets the workspace's putInBasket, and until then this window cannot receive
    // graphs from others.
    return {
        {"Graph", opens<TgraphForm>},
        {"XYGraph", opens<TgraphXYForm>},
        {"XYGraphError", opens<TgraphXYerrorForm>},
        {"Histogram", opens<ThistogramForm>},
        {"Boxplot", opens<TboxplotForm>},
        {"MenuItemPiechart", opens<TpiechartForm>},
        {"Stackedchart", opens<TstackedchartForm>},
        {"Percentiles", opens<TpercentilesForm>},
        {"Normalprob", opens<TnormprobForm>},
        {"Ternary", opens<TternaryForm>},
        {"Bubble", opens<TbubbleplotForm>},
        {"Matrixplot", opens<TmatrixplotForm>},
        {"MenuItemMosaic", opens<TmosaicForm>},
        {"MenuItem3dPlot", opens<Tplot3dForm>},
        {"MenuItemSurface", opens<TsurfaceForm>},
        {"MenuItemParamsurf", opens<TparamsurfaceForm>},
        {"MenuItemBasket", opens<TbasketForm>, starts<TbasketForm>},
    };
}

} // namespace plots
