/*
 * Ties one menu item to the script window and gives both script forms their start step.
 */
#include "scripting/commands.h"

#include "scripting/scriptform.h"

namespace scripting {

WindowCommands commands() {
    const auto start = [](QObject &mainForm) {
        starts<TscriptForm>(mainForm);
        starts<TscriptoutputForm>(mainForm);
    };
    return {{"MenuItemScript2", opens<TscriptForm>, start}};
}

} // namespace scripting
