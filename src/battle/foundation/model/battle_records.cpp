/*
 * Describes several battle records and enums to the engine, giving each field of a record its
 * numeric key. It also holds the validity checks of a character profile and the constructors of
 * Human. Both sides of a message rely on the same keys, so a field may move within its list but
 * must keep its number.
 */
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/battle_player_finish_data.h"
#include "battle/foundation/model/battle_settings.h"
#include "battle/foundation/model/character_profile.h"
#include "battle/foundation/replication/player_battle_handler.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/text/inert.h"

// The keys are those of battle messages. Numbers that are left out once had a meaning: never give them to others.

namespace Mechanic::Battle::Impl::Shared::Component
{

void Identity::Describe(Lib::Engine::TypeBuilder<Identity>& type) { type.Define({FIELD(Value, .Key = 0)}); }

}

namespace Mechanic::Battle
{

void Describe(Lib::Engine::EnumBuilder<PlayerBattleState>& values)
{
    values.Define({VALUE(None), VALUE(Deployment), VALUE(Active), VALUE(Dying), VALUE(Dead), VALUE(FinishedAlive)});
}

}

namespace Mechanic::Profile::Model
{

bool CharacterProfile::IsValidPlayerType() const
{
    using Battle::Model::BattleViewType;
    // A profile that nobody filled in has the type 0, which matches neither value and is refused.
    return PlayerType == BattleViewType::PlayerType::PlayerMale ||
           PlayerType == BattleViewType::PlayerType::PlayerFemale;
}

// The profile from Empty() has a valid player type, so it is the name that decides there.
bool CharacterProfile::IsValid() const { return Lib::Engine::IsVisibleLine(Name) && IsValidPlayerType(); }

void CharacterProfile::Describe(Lib::Engine::TypeBuilder<CharacterProfile>& type)
{
    type.Define({
        FIELD(Name, .Key = 0),
        FIELD(PlayerType, .Key = 1),
    });
}

}

namespace Mechanic::Battle::Model
{

void BattleSettings::Describe(Lib::Engine::TypeBuilder<BattleSettings>& type)
{
    // Both maps are optional, and IsEmpty treats an unset one like an empty one.
    type.Define({
        FIELD(MonsterToPreloadCount, .Key = 0),
        FIELD(CardsToPreloadCount, .Key = 1),
    });
}

void Describe(Lib::Engine::EnumBuilder<BattlePlayerFinishData::MatchResult>& values)
{
    values.Define({VALUE(KilledByDeathZone), VALUE(KilledByMob), VALUE(KilledByHuman), VALUE(Tutorial), VALUE(Won)});
}

BattlePlayerFinishData::Human::Human() = default;

// Skills is always set here, even to an empty list, while the default constructor leaves it
// without a value.
BattlePlayerFinishData::Human::Human(std::string name,
                                     const Impl::Shared::Component::Inventory::EquippedItems& equippedItems,
                                     std::vector<ResourceId<Impl::Shared::Configs::CardConfig>> skills,
                                     BattleViewType::PlayerType playerType,
                                     ResourceId<Impl::Shared::Configs::PlayerClassConfig> playerClass)
    : Name(std::move(name)),
      EquippedItems(equippedItems),
      Skills(std::move(skills)),
      PlayerType(playerType),
      PlayerClass(playerClass)
{}

void BattlePlayerFinishData::Human::Describe(Lib::Engine::TypeBuilder<Human>& type)
{
    // Key 0 is left out, so a new field takes 6.
    type.Define({
        FIELD(Name, .Key = 1),
        FIELD(EquippedItems, .Key = 2),
        FIELD(Skills, .Key = 3),
        FIELD(PlayerType, .Key = 4),
        FIELD(PlayerClass, .Key = 5),
    });
}

void BattlePlayerFinishData::Describe(Lib::Engine::TypeBuilder<BattlePlayerFinishData>& type)
{
    // Keys 0, 1, 5 and 6 are left out, so a new field takes 11 and doesn't fill a gap.
    type.Define({
        FIELD(Place, .Key = 2),
        FIELD(Reward, .Key = 3),
        FIELD(KillCount, .Key = 4),
        FIELD(Player, .Key = 7),
        FIELD(Killer, .Key = 8),
        FIELD(Outcome, .Key = 9),
        FIELD(MobId, .Key = 10),
    });
}

}
