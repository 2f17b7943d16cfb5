#include "meta/battle_pass/battle_pass_service.h"

#include "config/game_config/game_config.h"
#include "config/meta/battle_pass_task_config.h"
#include "core/logging/debug_logger.h"
#include "meta/inventory/inventory_messages.h"
#include "meta/turn_of_day.h"

namespace Mechanic::BattlePass
{

using namespace Messages;
using namespace Meta;
using Lib::Engine::DateTime;
using Lib::Engine::Deref;
using Lib::Engine::TimeSpan;
using States::BattlePassState;

static void LogMissing(const std::string& what, const std::string& id)
{
    Lib::Engine::Logging::DebugLogger::LogError("ToState", what + id + " !");
}

void ResultDataExt::ApplyToState(const View& result, BattlePassState& state)
{
    auto& config = CurrentConfig();
    auto* season =
        result.SeasonId.empty() ? nullptr : Deref(config.BattlePassConfig).GetConfigByMetaUid(result.SeasonId);
    if (season && season->IsInvalidForClient())
        LogMissing("Incomplete Season received: ", result.SeasonId);

    state.IsActual = true;
    state.Points = result.Points;
    state.HasPremium = result.IsPremiumEnabled;
    state.ReceivedRewards = result.Rewards;
    state.Season = season;

    state.Tasks.clear();
    if (season)
        for (auto& data : result.Tasks)
            if (auto task = ToState(data, *season, Deref(config.BattlePassTasksConfig)); task.IsValid())
                state.Tasks.push_back(std::move(task));

    // the server tells it only once
    if (!result.PreviousSeasonLoot.empty())
        state.PreviousSeasonLoot = result.PreviousSeasonLoot;
}

BattlePassState::Task ResultDataExt::ToState(const View::TaskData& taskData,
                                             const Configs::BattlePassSeasonConfig& seasonConfig,
                                             const Configs::BattlePassTasksConfig& tasksConfig)
{
    auto* taskConfig = tasksConfig.GetConfigByMetaUid(taskData.TaskMetaUid);
    if (!taskConfig)
    {
        LogMissing("Cannot find Task by MetaUid: ", taskData.TaskMetaUid);
        return {};
    }

    for (auto& slot : seasonConfig.Slots)
        if (slot.MetaUid == taskData.SlotMetaUid)
            return {taskData, taskConfig, &slot};

    LogMissing("Cannot find Task Slot by MetaUid: ", taskData.SlotMetaUid);
    return {};
}

BattlePassService::BattlePassService(Meta::Requests& requests)
    : AMetaService(requests),
      _notificationService(_state, Host())
{
    _state->PreviousSeasonLoot = Host().UntoldLoot;

    Hear<RequestBattlePassInfoMessage>([this](auto&) { Invalidate(); });
    Hear(&BattlePassService::ReceiveReward);
    Hear(&BattlePassService::ClaimTask);
    Hear(&BattlePassService::ResetPreviousSeasonLoot);
    Hear<Store::Impl::Client::OfferPurchasedMessage>([this](auto& offer) { HandleLootDrops(offer); });
    Hear(&BattlePassService::HandleLootDrops);
}

void BattlePassService::Dispose()
{
    AMetaService::Dispose();
    _notificationService.Dispose();
    _newTasks.Cancel();
}

void BattlePassService::Invalidate() { Ask<Calls::BattlePassViewRequest>(); }

void BattlePassService::OnResponse(const Response& response)
{
    if (auto* view = As<Responses::BattlePassViewResponse>(response))
    {
        ResultDataExt::ApplyToState(view->GetResult(), *_state);
        Host().UntoldLoot = _state->PreviousSeasonLoot;
        _state.Fire();
        AwaitNewTasks();
    }
    else if (auto* reward = As<Responses::BattlePassReceiveRewardResponse>(response))
    {
        Publish(BattlePassRewardReceivedMessage{reward->GetResult(), Deref(reward->TypedRequest()).Stage});
        Invalidate();
        Publish(Inventory::Impl::Client::Messages::RequestInventoryMessage());
    }
}

// The tasks' countdown ends with new ones, also before his eyes.
void BattlePassService::AwaitNewTasks()
{
    const auto next = std::ranges::min_element(_state->Tasks, {}, [](auto& task) { return task.Data.ExpiredAt; });
    if (next == _state->Tasks.end())
        return _newTasks.Cancel();

    const Lib::Engine::Delegate<void()> ask(this, &BattlePassService::Invalidate);
    if (const auto end = next->Data.ExpiredAt.Utc(); end <= DateTime::UtcNow())
        _newTasks.After(PauseOfClockAhead, ask);
    else
        _newTasks.At(end + TimeSpan::FromSeconds(AfterTurnOfDay()), ask);
}

void BattlePassService::ReceiveReward(const RequestBattlePassRewardMessage& message)
{
    Order<Calls::BattlePassReceiveRewardRequest>(message.RewardId);
}

void BattlePassService::ClaimTask(const BattlePassClaimTaskMessage& message)
{
    Order<Calls::BattlePassClaimTaskRequest>(message.SlotId);
}

void BattlePassService::ResetPreviousSeasonLoot(const PreviousSeasonLootShownMessage&)
{
    _state->PreviousSeasonLoot.clear();
    Host().UntoldLoot.clear();
    _state.Fire();
    Publish(Inventory::Impl::Client::Messages::RequestInventoryMessage());
}

void BattlePassService::HandleLootDrops(const Store::Impl::Client::LootBoxPurchasedMessage& message)
{
    auto changesPass = [](const Models::MetaLoot& drop) {
        return drop.Type == Models::LootItemType::BattlePass || drop.Type == Models::LootItemType::BattlePassLevels;
    };
    if (std::ranges::any_of(message.Drops, changesPass))
        Invalidate();
}

}
