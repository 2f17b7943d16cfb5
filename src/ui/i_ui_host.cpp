/*
 * Tracks the newest host: the constructor registers it, the destructor clears it, and Instance
 * hands it out.
 */
#include "ui/i_ui_host.h"

namespace Lib::Engine::UI
{

static constinit IUiHost* latest = nullptr;

IUiHost::IUiHost() { latest = this; }

IUiHost::~IUiHost()
{
    // An older host that dies must not unregister a newer one.
    if (latest == this)
        latest = nullptr;
}

IUiHost& IUiHost::Instance()
{
    if (!latest)
        throw InvalidOperationError("No application hosts the interface.");
    return *latest;
}

}
