#include "screens/main/figure/meta_player_view_model.h"

#include "app/client/client_app.h"
#include "config/classes/start_classes_config.h"
#include "config/game_config/game_config.h"
#include "config/items/item_configs.h"
#include "screens/main/figure/menu_mannequins.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using States::SquadMemberState;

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

static SquadMemberState MadeUpMate(std::string_view uuid, Mechanic::Profile::Model::CharacterProfile profile,
                                   int leaguePoints, Configs::StartClassType startClass)
{
    auto& kit = CurrentConfig().StartClassesConfig->GetClass(startClass);
    SquadMemberState mate;
    mate.Uuid = Lib::Engine::Guid::Parse(uuid);
    mate.LeaguePoints = leaguePoints;
    mate.MetaData = std::move(profile);
    mate.EquippedClassConfig = kit.DefaultPlayerClass();
    auto itemOf = [](const Configs::AWearableMetaItemConfig& config) {
        Mechanic::Meta::Models::InventoryItem item;
        item.ConfigMetaId = config.MetaUid;
        return item;
    };
    mate.Equipment = {itemOf(*kit.BodyItemConfig), itemOf(*kit.HeadItemConfig), itemOf(*kit.LegsItemConfig), {}};
    return mate;
}

auto MetaPlayerViewModel::OneMaleMate() -> Members
{
    return {MadeUpMate("00000001-0000-4000-8000-000000000000", {"Brand", PlayerType::PlayerMale}, 250,
                       Configs::StartClassType::Melee)};
}

auto MetaPlayerViewModel::OneFemaleMate() -> Members
{
    return {MadeUpMate("00000002-0000-4000-8000-000000000000", {"Mirabel", PlayerType::PlayerFemale}, 290,
                       Configs::StartClassType::Range)};
}

auto MetaPlayerViewModel::TwoMates() -> Members { return {OneMaleMate().front(), OneFemaleMate().front()}; }

}
