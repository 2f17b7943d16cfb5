#pragma once

#include "app/meta/meta_routes.h"
#include "core/bus/message_pub_sub.h"
#include "engine/scene/node_paths.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/controls/button.h"
#include "meta/states/matching_info_state.h"
#include "tests/support/client_test.h"
#include "ui/navigation/go_back_event_trigger.h"

// The real menus on their main route, without a server. Their services are switched off: the test hears what the
// screens ask for, and sets the states in their place.
class MainScreenTest : public ClientTest
{
protected:
    MainScreenTest()
    {
        StartClient({"-disableMeta"});
        PlayUntil([] {
            return MetaFacade::Find() && MetaFacade::Find()->IsReady().Value() && !LoadingScreenView::IsShown();
        });
        MetaFacade::Current().Dispose();
        RunFor(3);
        PressBackKey(); // closes the banner of the first offer
        RunFor(1);
    }

    // changes the state in place, or replaces it, and publishes it
    template <class TState, class Change>
    static void Set(Change change)
    {
        Publish(MetaFacade::Current().GetStateProperty<TState>(), change);
    }

    template <class TState, class Change>
    static void Publish(const Mechanic::Meta::StateProperty<TState>& property, Change change)
    {
        using Owned = Lib::Basis::ReactiveProperty<std::shared_ptr<TState>>;
        auto state = property.Value();
        change(state);
        const_cast<Owned&>(dynamic_cast<const Owned&>(property)).SetValue(state);
    }

    template <class TMessage>
    static void Publish(const TMessage& message)
    {
        Lib::Basis::MessagePubSub::Instance().Publish<TMessage>(message);
    }

    template <class TRoute, class... Arguments>
    static void GoTo(Arguments... arguments)
    {
        MetaFacade::Current().Router.GoTo(std::make_shared<TRoute>(arguments...));
    }

    static void Seek(Mechanic::Matching::Model::MatchingState step)
    {
        Set<App::Client::Meta::States::MatchingInfoState>([=](auto& state) { state->State = step; });
    }

    // as "Screens/Lobby/Battle": an active node, and a path below it
    static Lib::Engine::SceneNode& Node(std::string_view path)
    {
        const auto step = path.find('/');
        const auto found = FindNodes(*Lib::Engine::FindNode(path.substr(0, step)), path.substr(step + 1));
        if (found.size() != 1)
            throw Lib::Engine::ArgumentError(Lib::Engine::Format("{0} nodes at {1}", found.size(), path));
        return *found[0];
    }

    template <class T>
    static T& Part(std::string_view path)
    {
        return *Node(path).FindComponent<T>();
    }

    // tells whether it took the tap
    static bool Tap(std::string_view path)
    {
        auto& button = Part<Lib::Engine::Button>(path);
        return button.TakesInput() && (button.Click(), true);
    }

    static void PressBackKey() { Lib::Engine::UI::Navigation::GoBackEventTrigger::Instance().TriggerGoBack(); }
};
