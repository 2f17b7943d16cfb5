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
//
// The two routes after a match show their numbers, all others a notice. Each leads back to the main screen.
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
    bool ShowNumbersOf(const UI::Routing::IUIRoute& route);

    std::vector<Section> _sections;
    Ref<AnimatedShowing> _screen;
    Ref<SceneNode> _notice;
    Ref<Image> _noticeIcon;
    Ref<SceneNode> _result;
    Ref<Image> _resultIcon;

    // each in a row of its own
    Ref<TextLabel> _place;
    Ref<TextLabel> _kills;
    Ref<TextLabel> _leaguePoints;
    Ref<TextLabel> _lootPoints;

    bool _isStandingIn = false;
    Unsubscriber _unsubscriber;
};

}
