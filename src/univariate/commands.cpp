#include "univariate/commands.h"

#include "univariate/proportionform.h"
#include "univariate/summaryform.h"
#include "univariate/twosampleform.h"

WindowCommands univariateCommands() {
    return {
        {"MenuUnisummary", opens<TunisummaryForm>},
        {"MenuTwosample", opens<TtwosampleForm>},
        {"MenuItemProportion", opens<TproportionForm>},
    };
}
