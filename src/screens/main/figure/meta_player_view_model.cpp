#include "screens/main/figure/meta_player_view_model.h"

#include "app/client/client_app.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

MetaPlayerViewModel::MetaPlayerViewModel()
    : CurrentRoute(MetaFacade::Current().Router.CurrentRoute()),
      PlayerProfileState(StateOf<States::PlayerProfileState>()),
      InventoryScope(MetaFacade::Current().GetScope<States::InventoryState>())
{
    FollowState<States::SquadState>({this, &MetaPlayerViewModel::OnSquad}, _unsubscriber);
}

void MetaPlayerViewModel::OnSquad(const std::shared_ptr<States::SquadState>& squad)
{
    if (!squad)
    {
        _squadMembers.SetValue({});
        return _mainPlayerSquadStatus.SetValue(SquadStatus::NotReady);
    }

    auto mates = squad->Members;
    auto isPlayer = [own = ClientApp::Instance().ProfileGuid()](auto& member) { return member.Uuid == own; };
    if (const auto player = std::ranges::find_if(mates, isPlayer); player != mates.end())
        _mainPlayerSquadStatus.SetValue(player->StatusInSquad);

    std::erase_if(mates, isPlayer);
    std::ranges::sort(mates, {}, [](auto& mate) { return mate.Uuid.ToString(); });
    _squadMembers.SetValue(std::move(mates));
}

}
