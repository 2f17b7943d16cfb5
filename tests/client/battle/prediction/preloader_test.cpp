#include "battle/actors/actor_config.h"
#include "battle/foundation/model/battle_settings.h"
#include "battle/foundation/model/view_templates.h"
#include "client/battle/preloading/object_pool_preloader.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "engine_support/pooling/object_pool_manager.h"
#include "tests/support/program_test.h"
#include "tests/support/rehearsal/named_configs.h"

namespace Lib::Engine::Pooling
{

using namespace Mechanic::Battle::Impl::Shared;
using Rehearsal::ConfigNamed;
using Resources::ResourceId;

TEST(PreloadBudget, CopiesFollowTheTimeThatIsLeft)
{
    const struct
    {
        int PreloadCount;
        float LoadSeconds, FirstPassSeconds;
        int Copies;
    } cases[] = {{10, 20, 0.5f, 9}, {9, 22, 1, 2}, {10, 23, 0.5f, 1}, {1, 0, 0, 1}};
    for (auto& c : cases)
        EXPECT_EQ(ObjectPoolPreloader::CopiesInTime(c.PreloadCount, c.LoadSeconds, c.FirstPassSeconds), c.Copies);
}

using Preloader = ProgramTest;

TEST_F(Preloader, MakesWhatTheServerNamesWithinLimits)
{
    LoadGameContent();
    ActivateSceneNow(MakeScene("Scenes/Empty", SceneMode::Single));

    using ActorId = ResourceId<Configs::Actor::ActorConfig>;
    using CardId = ResourceId<Configs::CardConfig>;
    auto& boar = ConfigNamed<Configs::Actor::ActorConfig>("Boar");
    auto& wolf = ConfigNamed<Configs::Actor::ActorConfig>("Wolf");
    wolf.Blueprint = &MakeNode("Small");
    auto& card = ConfigNamed<Configs::CardConfig>("FireBall");
    card.Ability.Config()->CooldownCount = 2;

    auto settings = Mechanic::Battle::Model::BattleSettings::CreateEmpty();
    settings.MonsterToPreloadCount->Add(ActorId(9999), 1);
    settings.MonsterToPreloadCount->Add(ActorId::GetId(&boar), 3);
    settings.MonsterToPreloadCount->Add(ActorId::GetId(&wolf), 2'000'000'000);
    settings.CardsToPreloadCount->Add({CardId(9999)}, 1);
    settings.CardsToPreloadCount->Add({CardId::GetId(&card)}, 10);
    ObjectPoolPreloader::PreloadForBattle(settings);

    auto copiesOf = [](const SceneNode* blueprint) {
        return ObjectPoolManager::Instance().GetPool(blueprint).NumTotal();
    };
    EXPECT_EQ(copiesOf(boar.Blueprint.Get()), 3);
    EXPECT_EQ(copiesOf(wolf.Blueprint.Get()), 500);
    EXPECT_EQ(copiesOf(&ConfigNamed<Configs::FeedbackView>("FireBall").Node()), 8);
}

}
