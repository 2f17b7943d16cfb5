/*
 * Answers questions about what a bot has noted: which entity or record stands for a target type,
 * and how the whole board reads as text. Some types have an optional record with position and
 * health, others just an entity, and a few are looked up in the bot's team. FindActorField
 * separates the first kind from the rest, and both lookups start there; GetDesc gets its named
 * targets through GetEntityByType.
 */
#include "bots/perception/bot_blackboard.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/space/transform_component.h"
#include "bots/debugging/entity_names.h"
#include "bots/perception/bot_team.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

#include <glm/geometric.hpp>

namespace Mechanic::Battle::Impl::Server::Bots
{

using Lib::Engine::EnumBuilder;
using Lib::Engine::Format;

void Describe(EnumBuilder<BotTargetType>& values)
{
    // A new target type needs an entry here and a case in FindActorField or GetEntityByType, which
    // between them handle each type in this list.
    values.Define({VALUE(NearestPriorityTarget), VALUE(NearestPlayer), VALUE(NearestMob), VALUE(NearestPreyingMob),
                   VALUE(NearestMiniBoss), VALUE(NearestPreyingMiniBoss), VALUE(NearestBoss), VALUE(NearestAirDrop),
                   VALUE(NearestBiggestThreat), VALUE(NearestBetterEquipment), VALUE(NearestBetterWeapon),
                   VALUE(NearestHealConsumable), VALUE(NearestMovementConsumable), VALUE(NearestOtherConsumable),
                   VALUE(NearestHumanPlayer), VALUE(Leader), VALUE(NearestPlayerToTeammate),
                   VALUE(BossOrMiniBossLeaderAttacked), VALUE(Null)});
}

void Describe(EnumBuilder<BotTargetingMode>& values)
{
    values.Define({VALUE(Both), VALUE(Abilities), VALUE(Movement)});
}

void Describe(EnumBuilder<BotItemType>& values)
{
    values.Define({VALUE(NearestBetterWeapon), VALUE(NearestBetterEquipment), VALUE(NearestHealConsumable),
                   VALUE(NearestMovementConsumable), VALUE(NearestOtherConsumable)});
}

ActorWithData::ActorWithData(Entity actor, const ECS::EntityManager& entities, Vector2 botPosition)
    : Actor(actor),
      Position(entities.Get<Shared::Component::Space::TransformComponent>(actor).Position)
{
    // Health is optional, so a value of 0 can also mean that the actor has no such component. The
    // position is read without a check: the actor must have a transform.
    auto* health = entities.Find<Shared::Component::Stats::Health>(actor);
    Health = health ? float(health->Value) : 0;
    DistanceToBot = glm::distance(Position, botPosition);
}

// none for the types that name a bare entity
static const BotBlackboard::Actor* FindActorField(const BotBlackboard& board, BotTargetType type)
{
    // Returns the address of the optional, not of its content. The caller can thus tell a type
    // without a record, which gives nullptr, from a record that is empty at the moment.
    switch (type)
    {
    case BotTargetType::NearestPriorityTarget:
        return &board.NearestPriorityTarget;
    case BotTargetType::NearestPlayer:
        return &board.NearestPlayer;
    case BotTargetType::NearestMob:
        return &board.NearestMob;
    case BotTargetType::NearestPreyingMob:
        return &board.NearestPreyingMob;
    case BotTargetType::NearestMiniBoss:
        return &board.NearestMiniBoss;
    case BotTargetType::NearestPreyingMiniBoss:
        return &board.NearestPreyingMiniBoss;
    case BotTargetType::NearestBiggestThreat:
        return &board.NearestBiggestThreat;
    default:
        return nullptr;
    }
}

const ActorWithData* BotBlackboard::GetActorWithDataByType(BotTargetType type) const
{
    auto* field = FindActorField(*this, type);
    // Both cases end as nullptr here. Otherwise the pointer leads into the board itself, so it
    // must not be kept beyond the next change of that record.
    return field && *field ? &**field : nullptr;
}

Entity BotBlackboard::GetEntityByType(BotTargetType type) const
{
    // An empty record is a final answer. If NearestMob is unset, the result is Entity::Null at
    // once; falling through to the switch below would report a valid type as incorrect.
    if (auto* field = FindActorField(*this, type))
        return *field ? (*field)->Actor : Entity::Null;

    switch (type)
    {
    case BotTargetType::NearestBoss:
        return NearestBoss;
    case BotTargetType::NearestAirDrop:
        return NearestAirDrop;
    case BotTargetType::NearestBetterEquipment:
        return NearestBetterEquipment;
    case BotTargetType::NearestBetterWeapon:
        return NearestBetterWeapon;
    case BotTargetType::NearestHealConsumable:
        return NearestHealConsumable;
    case BotTargetType::NearestMovementConsumable:
        return NearestMovementConsumable;
    case BotTargetType::NearestOtherConsumable:
        return NearestOtherConsumable;
    case BotTargetType::NearestHumanPlayer:
        return NearestHumanPlayer;
    case BotTargetType::Leader:
        // A bot without a team gets Entity::Null for the three team types, the same answer as for
        // a team that has no such target.
        return Team ? Team->Leader : Entity::Null;
    case BotTargetType::NearestPlayerToTeammate:
        return Team ? Team->Blackboard.NearestEnemyPlayer : Entity::Null;
    case BotTargetType::BossOrMiniBossLeaderAttacked:
        return Team ? Team->Blackboard.BossOrMiniBossLeaderAttacked : Entity::Null;
    // Listed by itself, so that asking for no target gives the same result as the default branch
    // but logs nothing.
    case BotTargetType::Null:
        return Entity::Null;
    default:
        Lib::Engine::Logging::DebugLogger::LogError("BotWorldState", Format("Incorrect target type {0}!", type));
        return Entity::Null;
    }
}

std::string BotBlackboard::GetDesc(ECS::EntityManager& entities, double now) const
{
    using enum BotTargetType;
    // Prints a line for each type in the order given. Unset targets aren't skipped: EntityLine
    // receives Entity::Null for them.
    auto lines = [&](std::initializer_list<BotTargetType> types) {
        std::string text;
        for (auto type : types)
            text += EntityLine(entities, Format("{0}", type), GetEntityByType(type));
        return text;
    };

    auto text = "Order: " + (CurrentOrder.OrderType == BotOrderType::None ? "NONE" : CurrentOrder.Log(entities)) + "\n";
    text += lines({NearestMob});
    for (auto& mob : PreyingMobs)
        text += EntityLine(entities, "preyingMob", mob.Actor);

    text += "\n" + lines({NearestMiniBoss, NearestPreyingMiniBoss, NearestBoss, NearestAirDrop});

    text += "\n" + lines({NearestPlayer});
    // Subtracts in double and narrows only the difference. At a clock of 100000 seconds a float
    // moves in steps of about 0.008, which would blur short times. While the field still has its
    // initial 0, the line shows the clock itself.
    text += Format("Player was seen {0} seconds ago.\n", float(now - LastTimeNearestPlayerWasSeen));
    for (auto& player : VisiblePlayersNear)
        text += EntityLine(entities, "player", player.Actor);

    return text + "\n" +
           lines({NearestBetterWeapon, NearestBetterEquipment, NearestHealConsumable, NearestMovementConsumable,
                  NearestOtherConsumable});
}

}
