/*
 * Clears the quitting flag at start-up and subscribes the handler that raises it.
 */
#include "engine_support/scene/application_state.h"

#include "engine/loop/application.h"

namespace Lib::Engine
{

void ApplicationState::Init()
{
    IsQuitting = false;
    // Removed first, so that a second Init doesn't subscribe the handler twice.
    Quitting().Remove(&OnQuit);
    Quitting().Add(&OnQuit);
}

}
