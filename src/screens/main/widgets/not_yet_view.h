#pragma once

#include "screens/names.h"
#include "ui/navigation/i_go_back_event_target.h"
#include "ui/routing/ui_route.h"

#include <optional>

namespace Lib::Engine
{
class Sprite;
}

namespace App::Client::Meta::Views
{

// Temporary: stands in for the screens that don't exist yet. Whoever builds one takes its route off the list in
// Screens/Main/NotYet; who takes the last deletes this class, that file and its texts.
class NotYetView final : public SceneBehaviour, public UI::Navigation::IGoBackEventTarget
{
public:
    struct Section
    {
        const Lib::Engine::ClassInfo* Route = nullptr;
        Ref<Lib::Engine::Sprite> Icon;

        static void Describe(TypeBuilder<Section>& type);
    };

    void Leave();
    void GoBack(UI::Navigation::GoBackEventData& eventData) override;

    static void Describe(TypeBuilder<NotYetView>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    void OnRouteChanged(const UI::Routing::RoutePtr& route);

    std::vector<Section> _sections;
    Ref<AnimatedShowing> _screen;
    Ref<Image> _noticeIcon;

    bool _isStandingIn = false;
    Unsubscriber _unsubscriber;
};

}
