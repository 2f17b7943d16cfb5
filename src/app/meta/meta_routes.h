#pragma once

// Every screen of the menus is named by one of these. Those with a default constructor can be authored in a route
// button; the routes of micro-leagues and rewards have headers of their own.

#include "battle/foundation/model/battle_player_finish_data.h"
#include "battle/foundation/model/meta_inventory_item.h"
#include "config/items/item_slot.h"
#include "engine/assets/ref.h"
#include "meta/profile/player_character.h"
#include "ui/routing/ui_route.h"

namespace App::Client::Meta::Routes
{

namespace Configs = Mechanic::Meta::Configs;
using Lib::Engine::UI::Routing::IReasonHolder;
using Lib::Engine::UI::Routing::IUIRoute;
using Lib::Engine::UI::Routing::IUIRouteParent;
using Lib::Engine::UI::Routing::RoutePtr;
using Mechanic::Battle::Model::BattlePlayerFinishData;

// Its screen reports the reason when it opens.
class ARouteWithReason : public IUIRoute, public IReasonHolder
{
public:
    std::optional<std::string> Reason() const override { return _reason; }
    void SetReason(std::optional<std::string> reason) override { _reason = std::move(reason); }

    static void Describe(Lib::Engine::TypeBuilder<ARouteWithReason>& type);

private:
    std::optional<std::string> _reason;
};

// -- on the way in

// Where every stay begins, until the account is known.
struct MetaLoadingRoute final : IUIRoute
{
    std::optional<BattlePlayerFinishData> BattleFinishData;
    bool StartBattleOnLoad = false;

    explicit MetaLoadingRoute(std::optional<BattlePlayerFinishData> finishData = {}, bool startBattleOnLoad = false)
        : BattleFinishData(std::move(finishData)),
          StartBattleOnLoad(startBattleOnLoad)
    {}

    static void Describe(Lib::Engine::TypeBuilder<MetaLoadingRoute>& type);
};

struct MetaStartClassesRoute final : IUIRoute
{
    static void Describe(Lib::Engine::TypeBuilder<MetaStartClassesRoute>& type);
};

struct MetaMainRoute final : IUIRoute
{
    bool StartBattle = false; // joins the queue on arrival

    explicit MetaMainRoute(bool startBattle = false) : StartBattle(startBattle) {}

    static void Describe(Lib::Engine::TypeBuilder<MetaMainRoute>& type);
};

// -- after a battle

struct MetaMatchResultProgressRoute final : ARouteWithReason
{
    std::int32_t Kills = 0;
    std::int32_t Place = 0;
    std::int32_t LeaguePoints = 0;
    std::int32_t LootPoints = 0;
    std::int32_t BonusLootPoints = 0;
    Lib::Engine::Ref<Configs::PlayerClassConfig> PlayerClass;

    static void Describe(Lib::Engine::TypeBuilder<MetaMatchResultProgressRoute>& type);
};

struct MetaMatchRewardRoute final : ARouteWithReason
{
    bool IsVictory = false;
    std::int32_t LeaguePoints = 0;
    std::int32_t LootPoints = 0;
    std::int32_t BonusLootPoints = 0;

    static void Describe(Lib::Engine::TypeBuilder<MetaMatchRewardRoute>& type);
};

// -- the store and the battle pass

// flags
enum class StoreFocusState : std::int32_t
{
    None = 0,
    Offer = 1,
    Chest = 2,
    Hard = 4,
    Soft = 8,
    Ads = 16,
};
void Describe(Lib::Engine::EnumBuilder<StoreFocusState>& values);

struct MetaStoreRoute final : IUIRoute
{
    StoreFocusState FocusState = StoreFocusState::None;

    static void Describe(Lib::Engine::TypeBuilder<MetaStoreRoute>& type);
};

// Its child is the tab, and keeps the reason.
class MetaBattlePassRoute final : public IUIRouteParent, public IReasonHolder
{
public:
    struct AChild : ARouteWithReason
    {
        static void Describe(Lib::Engine::TypeBuilder<AChild>& type);
    };

    struct Rewards final : AChild
    {
        static void Describe(Lib::Engine::TypeBuilder<Rewards>& type);
    };

    struct Tasks final : AChild
    {
        static void Describe(Lib::Engine::TypeBuilder<Tasks>& type);
    };

    // without a child: the rewards
    explicit MetaBattlePassRoute(std::shared_ptr<AChild> child = nullptr);

    RoutePtr ChildRoute() const override { return _childRoute; }
    std::optional<std::string> Reason() const override;
    void SetReason(std::optional<std::string> reason) override;

    static void Describe(Lib::Engine::TypeBuilder<MetaBattlePassRoute>& type);

private:
    std::shared_ptr<AChild> _childRoute;
};

struct MetaBattlePassPurchaseRoute final : ARouteWithReason
{
    static void Describe(Lib::Engine::TypeBuilder<MetaBattlePassPurchaseRoute>& type);
};

// -- the fighter

struct MetaInventoryRoute final : IUIRoute
{
    std::int32_t SelectorIndex = 0; // the tab
    bool KeepSubscreen = false;
    std::string ScrollToItemMetaUid;

    // Only head, body and legs have a tab: another slot is an OutOfRangeError.
    void SetSelectorItemSlot(Configs::ItemSlot value);

    static void Describe(Lib::Engine::TypeBuilder<MetaInventoryRoute>& type);
};

struct MetaItemImproveRoute final : IUIRoute
{
    std::optional<Mechanic::Inventory::Model::MetaInventoryItem> Item;

    static void Describe(Lib::Engine::TypeBuilder<MetaItemImproveRoute>& type);
};

// of another player
struct MetaCharacterStatsRoute final : IUIRoute
{
    Mechanic::Profile::Model::PlayerCharacter PlayerCharacter;
    std::int32_t LeagueMaxPoints = 0;

    static void Describe(Lib::Engine::TypeBuilder<MetaCharacterStatsRoute>& type);
};

struct MetaClassSelectionRoute final : IUIRoute
{
    static void Describe(Lib::Engine::TypeBuilder<MetaClassSelectionRoute>& type);
};

// -- the others

struct MetaLeagueRoute final : IUIRoute
{
    std::optional<std::string> PlayerClassMetaUid; // empty: the overall ladder; none: that of the worn class

    static void Describe(Lib::Engine::TypeBuilder<MetaLeagueRoute>& type);
};

struct MetaLeaderboardRoute final : IUIRoute
{
    static void Describe(Lib::Engine::TypeBuilder<MetaLeaderboardRoute>& type);
};

struct MetaMicroLeaguesRoute final : IUIRoute
{
    static void Describe(Lib::Engine::TypeBuilder<MetaMicroLeaguesRoute>& type);
};

struct MetaProfileRoute final : IUIRoute
{
    static void Describe(Lib::Engine::TypeBuilder<MetaProfileRoute>& type);
};

struct MetaFriendsRoute final : IUIRoute
{
    static void Describe(Lib::Engine::TypeBuilder<MetaFriendsRoute>& type);
};

struct MetaSettingsRoute final : IUIRoute
{
    static void Describe(Lib::Engine::TypeBuilder<MetaSettingsRoute>& type);
};

struct MetaRateUsRoute final : IUIRoute
{
    static void Describe(Lib::Engine::TypeBuilder<MetaRateUsRoute>& type);
};

struct MetaZarvikopediaRoute final : IUIRoute
{
    static void Describe(Lib::Engine::TypeBuilder<MetaZarvikopediaRoute>& type);
};

}
