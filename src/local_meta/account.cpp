#include "local_meta/account.h"

#include "engine/describe/type_builder.h"

namespace App::LocalMeta
{

using Lib::Engine::TypeBuilder;

void Ladder::Describe(TypeBuilder<Ladder>& type)
{
    type.Define({FIELD(Points), FIELD(MaxPoints), FIELD(RewardsReceived)});
}

void TaskProgress::Describe(TypeBuilder<TaskProgress>& type)
{
    type.Define({FIELD(WindowStart), FIELD(Current), FIELD(IsClaimed)});
}

void PassProgress::Describe(TypeBuilder<PassProgress>& type)
{
    type.Define({
        FIELD(Season),
        FIELD(LapStart),
        FIELD(Points),
        FIELD(HasPremium),
        FIELD(Rewards),
        FIELD(Tasks),
        FIELD(PreviousSeasonLoot),
    });
}

void OfferPurchase::Describe(TypeBuilder<OfferPurchase>& type) { type.Define({FIELD(Offer), FIELD(Given)}); }

void MicroLeagueStage::Describe(TypeBuilder<MicroLeagueStage>& type)
{
    type.Define({FIELD(League), FIELD(Stage), FIELD(StartedAt), FIELD(EndsAt), FIELD(Seed), FIELD(Points)});
}

void Account::Describe(TypeBuilder<Account>& type)
{
    type.Define({
        FIELD(Uuid),
        FIELD(CreatedAt),
        FIELD(LastLoginAt),
        FIELD(PublicCode),
        FIELD(Region),
        FIELD(Build),
        FIELD(Flags),
        FIELD(IsDeveloper),
        FIELD(Profile),
        FIELD(GameMode),
        FIELD(BattlesPlayed),
        FIELD(BestPlace),
        FIELD(Soft),
        FIELD(Hard),
        FIELD(LootPoints),
        FIELD(LootDay),
        FIELD(LootPointsOfDay),
        FIELD(Inventory),
        FIELD(Worn),
        FIELD(HasEvenLevels),
        FIELD(HasHadLootBox),
        FIELD(AdsWatched),
        FIELD(Offers),
        FIELD(Pass),
        FIELD(Ladders),
        FIELD(PlainMicroLeague),
        FIELD(StagedMicroLeague),
    });
}

}
