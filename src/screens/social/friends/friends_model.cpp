#include "screens/social/friends/friends_model.h"

#include "engine/loop/streams/combine.h"
#include "meta/states/player_profile_state.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views::Friends
{

using Lib::Basis::ToObservable;

std::vector<FriendData> RowsOf(const FriendsState& state)
{
    std::vector<FriendData> rows;
    for (auto& contact : state.Contacts)
        rows.push_back({contact.PlayerId, contact.EnsuredStatus(), contact.Name, contact.PublicCode,
                        contact.LeaguePoints, contact.RequestId, contact.ContactType, contact.PlayerClassConfig});
    std::ranges::stable_sort(rows, std::ranges::greater(), &FriendData::Status);
    return rows;
}

Lib::Engine::Stream<std::vector<FriendData>> FriendsModel::Players() const
{
    return CombineLatest(ToObservable(StateOf<FriendsState>()), ContactsType)
        .Map([](const std::shared_ptr<FriendsState>& state, ContactType type) {
            auto rows = RowsOf(*state);
            std::erase_if(rows, [type](auto& row) { return row.ContactType != type; });
            return rows;
        });
}

int FriendsModel::GetCountByContactType(ContactType type)
{
    return static_cast<int>(
        std::ranges::count(StateOf<FriendsState>().Value()->Contacts, type, &FriendsState::PlayerContact::ContactType));
}

void FriendsModel::OnEnabled()
{
    FollowState<States::PlayerProfileState>([this](auto& profile) { PublicCode.SetValue(profile->PublicCode); },
                                            _unsubscriber);
}

}
