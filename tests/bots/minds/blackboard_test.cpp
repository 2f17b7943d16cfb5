/*
 * Stages small scenes around one bot and checks whom its blackboard names for each kind of target,
 * then checks who leads a team. The fixture itself answers the systems' questions about
 * visibility, so a scene hides a fighter by storing it in _hidden. A scene is set up after Reset,
 * and Look then runs enough ticks for the perception systems to pass their lists on to the
 * blackboard. The team test needs none of this and updates a BotTeam by hand.
 */
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/factory/create_loot.h"
#include "bots/abilities/bot_abilities.h"
#include "bots/perception/bot_blackboard_system.h"
#include "bots/perception/bot_system_group.h"
#include "bots/perception/bot_team.h"
#include "bots/perception/map_watch_systems.h"
#include "bots/tasks/bot_world_state.h"
#include "config/bots/bot_preferences.h"
#include "config/bots/bot_preset.h"
#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "tests/battle/match/rules_test.h"

#include <functional>

namespace Mechanic::Battle::Staged::Testing
{

using namespace Impl::Server::Bots;
using namespace Impl::Shared::System;

// A bot in the middle who perceives and does nothing else.
class Blackboard : public RulesTest, private IVisibility
{
protected:
    void Reset()
    {
        // The casts are made here because IVisibility is a private base: outside the class the
        // fixture can't be converted to it.
        Begin(1, 1, [&](ECS::World& world, auto& ground) {
            world.AddSystem<PreyMobsSystem>();
            world.AddSystem<BotSystemTimeSlicing>();
            world.AddSystem<BotMapEntitiesSystem>();
            world.AddSystem<BotWorldStateSystem>(static_cast<IVisibility&>(*this));
            world.AddSystem<BotAbilitiesSystem>();
            // The world owns the system. The pointer is replaced with each new battle and must not
            // be kept beyond a Reset.
            _system = &world.AddSystem<BotBlackboardSystem>(ground, static_cast<IVisibility&>(*this));
        });
        // An entity left over from the last scene could equal one of the new battle, which would
        // then be hidden by mistake.
        _hidden = Entity::Null;
        _bot = AddFighter(1);
        Entities().Add(_bot,
                       Impl::Server::Component::BotPresetComponent{
                           ResourceId<Configs::BotPreset>::GetId(&ConfigAt<Configs::BotPreset>("Bots/Presets/Regular")),
                           ResourceId<Configs::BotPreferences>::GetId(
                               &ConfigAt<Configs::BotPreferences>("Bots/Preferences/Eager"))});
    }

    static Vector2 East(float distance) { return Middle + Vector2(distance, 0); }
    Entity AddEnemy(float distance) { return AddFighter(0, East(distance)); }
    Entity AddLoot(const std::string& item, float distance)
    {
        auto loot = ResourceId<Configs::LootConfig>::GetId(ConfigAt<Configs::IItemConfig>(item).LootConfig());
        // The ground's second coordinate becomes the third one here, as the middle one is the
        // height.
        return CreateStaticLoot(Entities(), World().Identities, loot, {East(distance).x, 0, Middle.y}, 0, 1).Entity;
    }

    // until lists and blackboard have been renewed
    void Look() { Run(2 * BotSystemTimeSlicing::TIME_SLICES_COUNT + 1); }
    // Lets the bot notice the entity before the scene goes on to hide or destroy it. Arguments are
    // worked out first, so in "_hidden = Seen(AddEnemy(8))" the enemy is still visible during the
    // look.
    Entity Seen(Entity entity)
    {
        Look();
        return entity;
    }

    BotBlackboardSystem* _system = nullptr;
    Entity _bot, _hidden;

private:
    // Everybody but _hidden is visible, whoever asks and at any distance, so the limits of
    // distance in the scenes come from the systems.
    bool IsVisible(Entity, Entity target) override { return target != _hidden; }
    const std::vector<Entity>* GetActorsAroundPlayer(Entity) override { return nullptr; }
};

TEST_F(Blackboard, NamesTheNearestOfEachKind)
{
    using enum BotTargetType;
    constexpr auto Nobody = Entity::Null;
    // Scenes are functions because their entities must be made in the battle that Reset has just
    // begun. In "return a, b" both run from left to right and b is the answer, so of two chests
    // the nearer one is added last and can't win by coming first. A chest 25 away is too far while
    // an enemy at 30 is still named as the nearest player. A hidden enemy is remembered through
    // the next look but forgotten after three more seconds, and a fighter at 4 goes before a chest
    // at 2.
    const struct
    {
        const char* Scene;
        BotTargetType Field;
        // answers whom the field should name
        std::function<Entity()> Stage;
    } cases[] = {
        {"a chest counts", NearestMob, [&] { return AddActor("Chest", East(9)), AddActor("Chest", East(5)); }},
        {"too far", NearestMob, [&] { return AddActor("Chest", East(25)), Nobody; }},
        {"vanished", NearestMob, [&] { return Entities().DestroyEntity(Seen(AddActor("Chest", East(5)))), Nobody; }},
        {"at any distance", NearestAirDrop, [&] { return AddActor("SupplyChest", East(45)); }},
        {"vanished", NearestAirDrop,
         [&] { return Entities().DestroyEntity(Seen(AddActor("SupplyChest", East(9)))), Nobody; }},
        {"an air drop is none", NearestBoss, [&] { return AddActor("SupplyChest", East(9)), Nobody; }},
        {"in the big radius", NearestPlayer, [&] { return AddEnemy(30); }},
        {"is no threat", NearestBiggestThreat, [&] { return AddEnemy(30), Nobody; }},
        {"never seen", NearestPlayer, [&] { return _hidden = AddEnemy(8), Nobody; }},
        {"has just hidden", NearestPlayer, [&] { return _hidden = Seen(AddEnemy(8)); }},
        {"has long hidden", NearestPlayer, [&] { return _hidden = Seen(AddEnemy(8)), Run(TicksOf(3)), Nobody; }},
        {"a fighter in reach", NearestPriorityTarget, [&] { return AddActor("Chest", East(2)), AddEnemy(4); }},
        {"out of reach", NearestPriorityTarget, [&] { return AddEnemy(14), AddActor("Chest", East(2)); }},
        {"armour", NearestBetterEquipment,
         [&] { return AddLoot("Items/IronHelmet", 9), AddLoot("Items/IronHelmet", 6); }},
        {"armour is none", NearestBetterWeapon, [&] { return AddLoot("Items/IronHelmet", 6), Nobody; }},
        {"a potion", NearestHealConsumable, [&] { return AddLoot("Items/Consumables/HealthPotion", 6); }},
    };
    for (auto& c : cases)
    {
        Reset();
        auto expected = c.Stage();
        Look();
        EXPECT_EQ(_system->GetBlackboard(_bot).GetEntityByType(c.Field), expected)
            << Format("{0}: {1}", c.Field, c.Scene);
    }
}

TEST_F(Blackboard, ATeamFollowsItsHumanWhileHeLives)
{
    Begin(1);
    BotTeam team;
    auto bot = AddFighter(1), human = AddFighter(0);
    // The leader is chosen in Update, so it is read after the change and an update.
    auto leaderAfter = [&](auto change) {
        change();
        team.Update(Entities());
        return team.Leader;
    };

    EXPECT_EQ(leaderAfter([&] { team.AddPlayer(Entities(), bot); }), bot);
    EXPECT_EQ(leaderAfter([&] { team.AddPlayer(Entities(), human); }), human);
    // Losing TagAlive alone doesn't cost the human his lead; TagDead does, in the next step.
    EXPECT_EQ(leaderAfter([&] { Entities().Remove<TagAlive>(human); }), human);
    EXPECT_EQ(leaderAfter([&] { Entities().Add<TagDead>(human); }), bot);
    EXPECT_FALSE(team.TeamWiped);
    // The leader isn't compared here, as with the last member dead what matters is that the team
    // counts as wiped.
    leaderAfter([&] { Entities().Add<TagDead>(bot); });
    EXPECT_TRUE(team.TeamWiped);
}

}
