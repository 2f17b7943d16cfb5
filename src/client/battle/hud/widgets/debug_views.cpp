/*
 * Hides the debug panel on creation, and lets a button drop the connection and restore it after a
 * wait. The connector is a weak pointer shared by all instances, so this code does not keep it
 * alive.
 */
#include "client/battle/hud/widgets/debug_views.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/button.h"
#include "net/battle/transport/client.h"

namespace App::Client::Battle::Views
{

void DebugPanel::OnCreated() { Node().SetActive(false); }

void DebugPanel::Describe(TypeBuilder<DebugPanel>& type) { type.Define<SceneBehaviour>({}); }

void DebugDisconnectView::OnCreated() { DisconnectButton->OnClick().Add({this, &DebugDisconnectView::OnClick}); }

Lib::Engine::Fiber DebugDisconnectView::DisconnectAndWait(float seconds)
{
    if (auto connector = _connector.lock())
        connector->Disconnect(false);
    co_await Lib::Engine::Seconds(seconds);
    // Locked anew, since the connector may have gone during the wait.
    if (auto connector = _connector.lock())
        connector->Connect();
}

void DebugDisconnectView::Describe(TypeBuilder<DebugDisconnectView>& type)
{
    type.Define<SceneBehaviour>({FIELD(DisconnectButton, .Required = true)});
}

}
