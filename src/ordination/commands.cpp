#include "ordination/commands.h"

#include "ordination/pcaform.h"

WindowCommands ordinationCommands() {
    return {
        {"MenuItemPCA", opens<TpcaForm>},
    };
}
