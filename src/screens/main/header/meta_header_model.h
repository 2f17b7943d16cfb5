#pragma once

#include "core/bus/reactive_property.h"
#include "screens/main/header/header_messages.h"
#include "screens/names.h"
#include "ui/routing/ui_route.h"

namespace App::Client::Meta::Views::Header
{

// Makes one state of the current route and of what screens tell the header. It also serves the settings route, whose
// screen is a window.
class MetaHeaderModel final : public Lib::Engine::Disposable, public Lib::Engine::Receiver
{
public:
    Lib::Basis::ReactiveProperty<MetaHeaderState> State{MetaHeaderState::Main};
    Lib::Basis::StringReactiveProperty SubScreenText;

    MetaHeaderModel();

    // from a sub-screen to the inventory, from all else to the main screen
    void FireBack();
    void TestSetState(MetaHeaderState state) { State.SetValue(state); }

    void Dispose() override { _unsubscriber.UnsubscribeAll(); }

private:
    MetaHeaderState StateFor(const UI::Routing::IUIRoute* route) const;
    void HandleCurrentRoute(const UI::Routing::RoutePtr& route);
    void OnUpdateMetaHeadMessage(const UpdateMetaHeadStateMessage& message);

    Unsubscriber _unsubscriber;
};

}
