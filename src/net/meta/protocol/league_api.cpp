/*
 * Binds the league and leaderboard records to their JSON keys and picks the response class for a
 * claimed reward. A reward request sends the stage and the class, but keeps the product type to
 * itself, because the answer's "reward" key holds a number for one kind of reward and a string for
 * a crate. That choice has to be made before the body is read.
 */
#include "net/meta/protocol/league_api.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

void LeagueInfoResult::Describe(Lib::Engine::TypeBuilder<LeagueInfoResult>& type)
{
    type.Define({
        FIELD(MaxPoints, .Json = "max_points"),
        FIELD(RewardsReceived, .Json = "rewards_received"),
        FIELD(Points, .Json = "points"),
        FIELD(PlayerClass, .Json = "class"),
    });
}

void LeagueRewardResult::Describe(Lib::Engine::TypeBuilder<LeagueRewardResult>& type)
{
    type.Define({
        FIELD(RewardAmount, .Json = "reward"),
        FIELD(RewardType, .Json = "reward_type"),
    });
}

// Shares both keys with LeagueRewardResult, but "reward" is read as text here. The keys alone do
// not tell the two apart; LeagueRewardRequest::ResponseType does.
void LeagueCrateRewardResult::Describe(Lib::Engine::TypeBuilder<LeagueCrateRewardResult>& type)
{
    type.Define({
        FIELD(CrateMetaUid, .Json = "reward"),
        FIELD(RewardType, .Json = "reward_type"),
    });
}

void LeaderboardUser::Describe(Lib::Engine::TypeBuilder<LeaderboardUser>& type)
{
    type.Define({
        FIELD(Equipment, .Json = "equipment"),
        FIELD(Profile, .Json = "metadata"),
        FIELD(Place, .Json = "place"),
        FIELD(Points, .Json = "points"),
        FIELD(Uuid, .Json = "uuid"),
    });
}

void LeaderboardInfoResult::Describe(Lib::Engine::TypeBuilder<LeaderboardInfoResult>& type)
{
    type.Define({
        FIELD(Users, .Json = "users"),
        FIELD(CurrentUser, .Json = "current_user"),
    });
}

}

namespace Api::Protocol::Message::HttpCalls
{

LeagueRewardRequest::LeagueRewardRequest(std::string stageId, std::string playerClass,
                                         Mechanic::Store::Model::StoreProductType productType)
    : StageId(std::move(stageId)),
      Class(std::move(playerClass)),
      ProductType(productType)
{}

// ProductType is left out, so it never reaches the body through this description.
void LeagueRewardRequest::Describe(Lib::Engine::TypeBuilder<LeagueRewardRequest>& type)
{
    type.Define<HttpRequestBase>({
        FIELD(StageId, .Json = "level"),
        FIELD(Class, .Json = "class"),
    });
}

// JsonBodySerializer::ResponseTypeFor asks this for statuses 200 to 202. With ProductType Crate, a
// 200 is decoded as LeagueCrateRewardResponse; any other product type gets the inherited class.
const Lib::Engine::ClassInfo& LeagueRewardRequest::ResponseType() const
{
    if (ProductType == Mechanic::Store::Model::StoreProductType::Crate)
        return Lib::Engine::TypeOf<HttpResponse::LeagueCrateRewardResponse>();
    return HttpRequestOf::ResponseType();
}

LeaderboardInfoRequest::LeaderboardInfoRequest(std::string className) : ClassName(std::move(className)) {}

}
