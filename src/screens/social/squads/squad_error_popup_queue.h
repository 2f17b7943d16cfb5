#pragma once

#include "engine/loop/streams/stream.h"
#include "meta/friends/friends_messages.h"
#include "meta/states/squad_event.h"
#include "screens/names.h"
#include "ui/views/stateful_ui_component.h"

#include <deque>

namespace Lib::Engine
{
class Sprite;
}

namespace App::Client::Meta::Views::Squads
{

// What goes wrong in a squad, in the player's words.
class SquadErrorPopupQueueModel final : public UI::IUIComponentModel
{
public:
    const Lib::Engine::Stream<std::string> ErrorMessages;

    SquadErrorPopupQueueModel();

    static std::string GetExplanationString(const States::SquadEvent::Warning& squadEvent);
    static std::string GetExplanationString(const States::SquadError& error);

    void OnEnabled() override {}
    void OnDisabled() override {}
    void Dispose() override {}
};

// Tells of failures in squads and among friends, one after the other. It stands on a node that no route switches off.
class SquadErrorPopupQueuePresenter final : public UI::StatefulUIComponent<SquadErrorPopupQueueModel>
{
public:
    static void Describe(TypeBuilder<SquadErrorPopupQueuePresenter>& type);

private:
    std::shared_ptr<SquadErrorPopupQueueModel> CreateModel() override
    {
        return std::make_shared<SquadErrorPopupQueueModel>();
    }
    void SubscribeToState(Lib::Engine::CompositeDisposable& disposables) override;
    void OnDisableImpl() override { _unsubscriber.UnsubscribeAll(); }

    void OnFriendsError(const Mechanic::Friends::Messages::FriendsErrorMessage& message);
    void OnErrorMessage(const std::string& text);
    Fiber ShowMessages();

    Ref<Lib::Engine::Sprite> _errorSprite;
    float _showDelay = 2;

    std::deque<std::string> _delayedMessageQueue;
    FiberHandle _showing;
    Unsubscriber _unsubscriber;
};

}
