#include "battle/actors/actor_config.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/shape_components.h"
#include "battle/foundation/factory/create_actor.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "engine/base/format.h"
#include "server/world/battle_services.h"
#include "tests/server/world/world_test.h"

namespace Mechanic::Battle::Staged
{

using namespace Impl::Shared;
using namespace Component::Stats;

namespace
{

// Human 0 does what counts.
class BattlePass : public WorldTest
{
protected:
    void Kill(Entity victim)
    {
        World->Entities().Get<Health>(victim).Value = 0;
        World->Entities().Get<LastActingOnMe>(victim).Value = Hero;
        Run(0.2);
    }

    void KillHumans(int count)
    {
        for (int human = 1; human <= count; ++human)
        {
            auto victim = Deploy(human, 0);
            Run();
            Kill(victim);
        }
    }

    void KillActor(const std::string& name)
    {
        auto actor =
            CreateActorAtPosition(World->Entities(), World->Services().Identities, PlaceOf(Hero) + Vector2(9, 0), 0,
                                  ConfigAt<Configs::Actor::ActorConfig>("Actors/" + name));
        World->Entities().Remove<ECS::Disabled>(actor);
        Run();
        Kill(actor);
    }

    void Take(std::initializer_list<const char*> items)
    {
        for (auto* item : items)
        {
            Component::Loot::LootComponent loot{};
            loot.ConfigId = loot.ConfigId.GetId(ConfigAt<Configs::IItemConfig>(item).LootConfig());
            World->Services().BattlePassLoot.HandleLootCollect(Hero, Entity::Null, loot);
        }
    }

    void Act(int human, Mechanic::Inventory::Model::AbilityActionEnum action, Vector2 direction)
    {
        using enum Mechanic::Inventory::Model::AbilityActionEventEnum;
        World->AcceptInput(IdOfPlayer(human), {1, {}, {{action, direction, Released}}, {}});
    }

    void DashAndDrink()
    {
        Act(0, Mechanic::Inventory::Model::AbilityActionEnum::Maneuver, {0, 1});
        Run(2);
        World->Entities().Get<Health>(Hero).Value /= 2;
        World->AcceptInput(IdOfPlayer(0), {2, {}, {}, {{0}}});
        Run(1);
    }

    // towards the one who has shot at him
    void DashThroughAShot()
    {
        using enum Mechanic::Inventory::Model::AbilityActionEnum;
        auto sorcerer = Deploy(1, 0);
        World->Entities().Get<Component::Space::TransformComponent>(sorcerer).Position = PlaceOf(Hero) + Vector2(0, 6);
        Run();
        Act(1, Attack, {0, -1});

        ECS::Query shots = World->Entities().MakeQuery().All<Component::ShapeData::ProjectileComponent>();
        for (int tick = 0; tick < 60 && shots.Entities().empty(); ++tick)
            Run();
        Act(0, Maneuver, {0, 1});
        Run(1);
    }

    void TakePlace(int place) { World->Services().BattlePassPlaces.HandlePlayerPlace(Hero, place); }

    std::string Counts()
    {
        auto events = World->Services().BattlePassEvents.GetAllOccuredEventsForPlayer(IdOfPlayer(0));
        std::ranges::sort(events, {}, &Configs::BattlePassEventModel::Event);
        std::string text;
        for (auto& [event, count] : events)
            text += Lib::Engine::Format("{0}{1} {2}", text.empty() ? "" : ", ", count, event);
        return text;
    }

    Entity Hero = Entity::Null;
};

}

TEST_F(BattlePass, CountsWhatAHumanDoes)
{
    struct
    {
        std::function<void()> Deed;
        const char* Counts;
        int SquadCapacity = 1;
    } cases[] = {
        {[&] { KillActor("Boar"), KillActor("Zombie"); }, "2 monsters_killed, 1 zombies_killed"},
        {[&] { KillActor("Chest"); }, "1 crates_broken"},
        {[&] { Run(20), KillHumans(4); }, "1 early_frags, 4 frags, 1 frags_3"}, // 20 s are early
        {[&] { DashAndDrink(); }, "1 consumables_used, 1 dash_used"},
        {[&] { DashThroughAShot(); }, "1 dash_used, 1 successfully_dodged_using_roll"},
        {[&] { Take({"Rings/RubyRing", "Items/LeatherCap"}); }, "2 loot_picked_up"},
        {[&] { TakePlace(11); }, ""},
        {[&] { TakePlace(5); }, "1 achieved_top_5, 1 achieved_top_7"},
        {[&] { TakePlace(1); }, "1 achieved_top_3, 1 achieved_top_5, 1 achieved_top_7, 1 solo_mode_victories"},
        {[&] { TakePlace(1); }, "1 achieved_top_3, 1 achieved_top_5, 1 achieved_top_7", 3},
    };
    for (auto& c : cases)
    {
        Begin(9, c.SquadCapacity);
        Hero = Deploy(0);
        Run();
        c.Deed();
        EXPECT_EQ(Counts(), c.Counts);
    }
}

}
