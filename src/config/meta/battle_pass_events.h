/*
 * Declares the events that battle pass tasks count, and the asset that holds one of them. A
 * BattlePassEventConfig owns a single event through a pointer to the common base, so its users
 * reach the id, the text and the counting rule without knowing the kind. Each kind fixes its
 * defaults in its constructor and adds its parameters as public fields, which its Describe method
 * opens to assets. ABattleEvent stands between the base and the battle kinds to make the id
 * editable too.
 */
#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

class TypeTable;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Something that tasks of the battle pass can count.
class ABattlePassEvent
{
public:
    // BattlePassEventConfig deletes its event through a pointer to this base, so the destructor
    // must be virtual for members such as MonsterRange to be freed.
    virtual ~ABattlePassEvent() = default;

    // however often it happens there
    bool DispatchOncePerBattle() const { return _counted == Counted::OncePerBattle; }
    // The reference points into the event, so it must not outlive it.
    const std::string& MetaUid() const { return _metaUid; }
    std::string_view EditorDescription() const { return _description; }

    static void Describe(Lib::Engine::TypeBuilder<ABattlePassEvent>& type);

protected:
    // Chosen by the constructor of a kind and not described as a field, so assets cannot change
    // it.
    enum class Counted
    {
        // The default for kinds that do not pass a value.
        EachTime,
        OncePerBattle,
    };

    // Protected, so that only derived kinds can be built. The id is copied or moved into the
    // event, but the description is kept as a view.
    ABattlePassEvent(std::string metaUid, std::string_view description, Counted counted = Counted::EachTime)
        : _metaUid(std::move(metaUid)),
          _description(description),
          _counted(counted)
    {}

    // Protected rather than private because ABattleEvent describes it as a field of its own.
    std::string _metaUid;

private:
    // A view that owns no text: pass string literals, as the kinds here do, since a temporary
    // string would leave it dangling.
    std::string_view _description;
    Counted _counted;
};

// One that happens in battles. Assets may give it another id, so that one kind serves with several parameters.
class ABattleEvent : public ABattlePassEvent
{
public:
    // Adds the id to what assets can set; the kinds below build on this.
    static void Describe(Lib::Engine::TypeBuilder<ABattleEvent>& type);

protected:
    using ABattlePassEvent::ABattlePassEvent;
};

// All that are preloaded are counted.
class BattlePassEventConfig : public Lib::Engine::Asset
{
public:
    // Null until the asset chooses a kind, so check it before use. The config is the sole owner,
    // which also means that it cannot be copied.
    std::unique_ptr<ABattlePassEvent> EventData;

    // The description of the chosen event, or a request to choose one.
    std::string_view InfoMessage() const;

    static void Describe(Lib::Engine::TypeBuilder<BattlePassEventConfig>& type);
};

// The battle server counts these.

struct MonstersKilledEvent final : ABattleEvent
{
    MonstersKilledEvent();
    static void Describe(Lib::Engine::TypeBuilder<MonstersKilledEvent>& type);
};

struct KilledMonsterFromRangeEvent final : ABattleEvent
{
    // Plain pointers to monster configs, which this event does not delete.
    std::vector<Actor::MonsterConfig*> MonsterRange;

    KilledMonsterFromRangeEvent();
    static void Describe(Lib::Engine::TypeBuilder<KilledMonsterFromRangeEvent>& type);
};

struct FragsEvent final : ABattleEvent
{
    FragsEvent();
    static void Describe(Lib::Engine::TypeBuilder<FragsEvent>& type);
};

struct FragsThresholdReachedEvent final : ABattleEvent
{
    // Stays 0 unless the asset sets it.
    std::int32_t ThresholdSize = 0;

    FragsThresholdReachedEvent();
    static void Describe(Lib::Engine::TypeBuilder<FragsThresholdReachedEvent>& type);
};

struct ScoreEarlyFragsEvent final : ABattleEvent
{
    // Fractions are possible: 1.5 stands for 90 seconds.
    float MaxMinutesAfterBattleStart = 0;
    std::int32_t FragsNeeded = 0;

    ScoreEarlyFragsEvent();
    static void Describe(Lib::Engine::TypeBuilder<ScoreEarlyFragsEvent>& type);
};

struct CratesBrokenEvent final : ABattleEvent
{
    CratesBrokenEvent();
    static void Describe(Lib::Engine::TypeBuilder<CratesBrokenEvent>& type);
};

struct AbilityUsedEvent final : ABattleEvent
{
    // The one ability whose use is meant.
    AB<AbilityConfig> Ability;

    AbilityUsedEvent();
    static void Describe(Lib::Engine::TypeBuilder<AbilityUsedEvent>& type);
};

struct ConsumablesUsedEvent final : ABattleEvent
{
    ConsumablesUsedEvent();
    static void Describe(Lib::Engine::TypeBuilder<ConsumablesUsedEvent>& type);
};

struct LootPickedUpBattlePassEvent final : ABattleEvent
{
    LootPickedUpBattlePassEvent();
    static void Describe(Lib::Engine::TypeBuilder<LootPickedUpBattlePassEvent>& type);
};

struct MaxGradeBattleSetEvent final : ABattleEvent
{
    MaxGradeBattleSetEvent();
    static void Describe(Lib::Engine::TypeBuilder<MaxGradeBattleSetEvent>& type);
};

struct SuccessfullyDodgedUsingRollEvent final : ABattleEvent
{
    SuccessfullyDodgedUsingRollEvent();
    static void Describe(Lib::Engine::TypeBuilder<SuccessfullyDodgedUsingRollEvent>& type);
};

struct AchievedTopNEvent final : ABattleEvent
{
    // The worst place that still counts: with 3, places 1 to 3 do.
    std::int32_t TopSize = 0;

    AchievedTopNEvent();
    static void Describe(Lib::Engine::TypeBuilder<AchievedTopNEvent>& type);
};

struct SoloModeVictoriesEvent final : ABattleEvent
{
    SoloModeVictoriesEvent();
    static void Describe(Lib::Engine::TypeBuilder<SoloModeVictoriesEvent>& type);
};

// The meta server counts these.

struct SquadModeVictoriesEvent final : ABattleEvent
{
    // Unlike the other kinds in this group it derives from ABattleEvent, so assets may change its
    // id, and it is counted once per battle.
    SquadModeVictoriesEvent();
    static void Describe(Lib::Engine::TypeBuilder<SquadModeVictoriesEvent>& type);
};

struct LoginsEvent final : ABattlePassEvent
{
    // From here on the kinds have no fields to set, not even the id.
    LoginsEvent();
    static void Describe(Lib::Engine::TypeBuilder<LoginsEvent>& type);
};

struct BattlesEvent final : ABattlePassEvent
{
    BattlesEvent();
    static void Describe(Lib::Engine::TypeBuilder<BattlesEvent>& type);
};

struct LootPointCrateOpenedEvent final : ABattlePassEvent
{
    LootPointCrateOpenedEvent();
    static void Describe(Lib::Engine::TypeBuilder<LootPointCrateOpenedEvent>& type);
};

struct LootPointsAward final : ABattlePassEvent
{
    LootPointsAward();
    static void Describe(Lib::Engine::TypeBuilder<LootPointsAward>& type);
};

struct SoftCurrencyAwardedEvent final : ABattlePassEvent
{
    SoftCurrencyAwardedEvent();
    static void Describe(Lib::Engine::TypeBuilder<SoftCurrencyAwardedEvent>& type);
};

struct SoftCurrencyFromCratesEvent final : ABattlePassEvent
{
    SoftCurrencyFromCratesEvent();
    static void Describe(Lib::Engine::TypeBuilder<SoftCurrencyFromCratesEvent>& type);
};

struct LeaguePointsAwardedEvent final : ABattlePassEvent
{
    LeaguePointsAwardedEvent();
    static void Describe(Lib::Engine::TypeBuilder<LeaguePointsAwardedEvent>& type);
};

struct ItemsLeveledUpEvent final : ABattlePassEvent
{
    ItemsLeveledUpEvent();
    static void Describe(Lib::Engine::TypeBuilder<ItemsLeveledUpEvent>& type);
};

struct ItemsPaintedEvent final : ABattlePassEvent
{
    ItemsPaintedEvent();
    static void Describe(Lib::Engine::TypeBuilder<ItemsPaintedEvent>& type);
};

struct ItemsRemodeledEvent final : ABattlePassEvent
{
    ItemsRemodeledEvent();
    static void Describe(Lib::Engine::TypeBuilder<ItemsRemodeledEvent>& type);
};

struct MaxedOutItemLevelEvent final : ABattlePassEvent
{
    MaxedOutItemLevelEvent();
    static void Describe(Lib::Engine::TypeBuilder<MaxedOutItemLevelEvent>& type);
};

// Adds the two bases, the config and the kinds to the table, and also installs the check for
// duplicate ids.
void RegisterBattlePassEvents(Lib::Engine::TypeTable& types);

}
