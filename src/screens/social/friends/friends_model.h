#pragma once

#include "engine/loop/streams/observable_value.h"
#include "meta/states/friends_state.h"
#include "screens/names.h"
#include "ui/views/stateful_ui_component.h"

namespace App::Client::Meta::Views::Friends
{

using States::FriendsState;
using ContactType = FriendsState::ContactType;

// One row of the list. Equal lists are not drawn again.
struct FriendData
{
    Lib::Engine::Guid PlayerId;
    Mechanic::Friends::Model::PlayerStatus Status{};
    std::string PlayerName;
    std::string PublicCode;
    std::uint32_t LeaguePoints = 0;
    std::string RequestId; // of the friendship, or of the request for one
    FriendsState::ContactType ContactType{};
    const Mechanic::Meta::Configs::PlayerClassConfig* PlayerClassConfig = nullptr;

    bool operator==(const FriendData&) const = default;
};

// All contacts; those who can be joined soonest come first.
std::vector<FriendData> RowsOf(const FriendsState& state);

// The contacts of the chosen kind, and the player's own code.
class FriendsModel final : public UI::IUIComponentModel, public Lib::Engine::Receiver
{
public:
    Lib::Basis::StringReactiveProperty PublicCode;
    Lib::Engine::ObservableValue<ContactType> ContactsType{ContactType::Friend};

    // a new list with each notification of the friends' state and each choice
    Lib::Engine::Stream<std::vector<FriendData>> Players() const;

    static int GetCountByContactType(ContactType type);

    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void Dispose() override {}

private:
    Unsubscriber _unsubscriber;
};

}
