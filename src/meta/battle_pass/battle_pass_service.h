#pragma once

#include "engine/loop/delayed_call.h"
#include "meta/a_meta_service.h"
#include "meta/battle_pass/battle_pass_messages.h"
#include "meta/battle_pass/battle_pass_notification_service.h"
#include "meta/store/store_messages.h"

namespace Mechanic::BattlePass
{

// Joins the server's view to the configs. What they lack is logged and left out.
struct ResultDataExt
{
    using View = Meta::Models::BattlePassViewResult;

    static void ApplyToState(const View& result, Meta::States::BattlePassState& state);
    static Meta::States::BattlePassState::Task ToState(const View::TaskData& taskData,
                                                       const Meta::Configs::BattlePassSeasonConfig& seasonConfig,
                                                       const Meta::Configs::BattlePassTasksConfig& tasksConfig);
};

// The player's way through the season. Its one state record changes in place.
class BattlePassService final : public Meta::AMetaService
{
public:
    explicit BattlePassService(Meta::Requests& requests);

    const Meta::StateProperty<Meta::States::BattlePassState>& State() const { return _state; }

    void Invalidate() override;
    void Dispose() override;

private:
    void OnResponse(const Meta::Response& response) override;

    void ReceiveReward(const Messages::RequestBattlePassRewardMessage& message);
    void ClaimTask(const Messages::BattlePassClaimTaskMessage& message);
    void ResetPreviousSeasonLoot(const Messages::PreviousSeasonLootShownMessage&);
    void HandleLootDrops(const Store::Impl::Client::LootBoxPurchasedMessage& message);
    void AwaitNewTasks();

    Meta::OwnedState<Meta::States::BattlePassState> _state;
    BattlePassNotificationService _notificationService;
    Lib::Engine::DelayedCall _newTasks;
};

}
