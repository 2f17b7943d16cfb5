#include "net/meta/protocol/battle_pass_api.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

void BattlePassViewResult::TaskData::Describe(Lib::Engine::TypeBuilder<TaskData>& type)
{
    type.Define({
        FIELD(IsClaimed, .Json = "claimed"),
        FIELD(Current, .Json = "current"),
        FIELD(Goal, .Json = "goal"),
        FIELD(ExpiredAt, .Json = "expired_at"),
        FIELD(TaskMetaUid, .Json = "name"),
        FIELD(SlotMetaUid, .Json = "slot"),
        FIELD(TaskIndex, .Json = "task_idx"),
    });
}

void BattlePassViewResult::Describe(Lib::Engine::TypeBuilder<BattlePassViewResult>& type)
{
    type.Define({
        FIELD(Points, .Json = "points"),
        FIELD(IsPremiumEnabled, .Json = "premium"),
        FIELD(Rewards, .Json = "rewards"),
        FIELD(SeasonId, .Json = "season"),
        FIELD(Tasks, .Json = "tasks"),
        FIELD(PreviousSeasonLoot, .Json = "previous_season_loot"),
    });
}

}

namespace Api::Protocol::Message::HttpCalls
{

BattlePassClaimTaskRequest::BattlePassClaimTaskRequest(std::string slot) : Slot(std::move(slot)) {}

void BattlePassClaimTaskRequest::Describe(Lib::Engine::TypeBuilder<BattlePassClaimTaskRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(Slot, .Json = "slot")});
}

BattlePassReceiveRewardRequest::BattlePassReceiveRewardRequest(std::string stage) : Stage(std::move(stage)) {}

void BattlePassReceiveRewardRequest::Describe(Lib::Engine::TypeBuilder<BattlePassReceiveRewardRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(Stage, .Json = "stage")});
}

}
