#pragma once

#include "battle/match/ground/spawn_point_behaviours.h"
#include "battle/match/ground/spawn_point_provider.h"
#include "config/ab/ab.h"
#include "config/forward.h"
#include "server/tutorial/tutorial_controls.h"
#include "server/tutorial/tutorial_views.h"

#include <string>
#include <vector>

namespace Lib::Engine
{
class Sprite;
}

namespace Mechanic::Battle::Impl::Shared::Configs
{
class IItemConfig;
}

// The steps of the tutorial's script. Each shows a hint and some controls, and waits for one thing.
namespace Mechanic::Battle::Tutorial
{

class ABattleTutorialStage
{
public:
    virtual ~ABattleTutorialStage() = default;

    // unique in its script; telemetry knows it by this
    std::string StageUID;
    // seconds
    float DelayAfterTheStage = 0;
    Tutorial::AllowedAimingModes AllowedAimingModes = Tutorial::AllowedAimingModes::All;
    HudElementId VisibleHUDElements = HudElementId::All;
    TutorialAnimationType Animation = TutorialAnimationType::None;

    // its place in the script, once it has started
    std::int32_t StageEntitiesMarker = 0;

    // empty without a hint
    std::string TutorialMessageLocalizationId() const;
    std::string ToString() const { return "Stage " + StageUID; }

    static void Describe(Lib::Engine::TypeBuilder<ABattleTutorialStage>& type);

protected:
    ABattleTutorialStage() = default;

private:
    std::string _localizationId;
};

// until the banner is closed; without one, until its time is over
class ShowBannerStage final : public ABattleTutorialStage
{
public:
    Lib::Engine::Ref<ATutorialBanner> Banner;
    Lib::Engine::Ref<Lib::Engine::Sprite> Sprite;
    float AutoCloseTimeSeconds = 10;

    static void Describe(Lib::Engine::TypeBuilder<ShowBannerStage>& type);
};

// until a human touches the circle around the target
class GoToPointStage final : public ABattleTutorialStage
{
public:
    float Radius = 1.5f;
    Lib::Engine::Ref<PointMarker> Target;

    static void Describe(Lib::Engine::TypeBuilder<GoToPointStage>& type);
};

// brings opponents, and waits until none of them lives
class SpawnStage final : public ABattleTutorialStage
{
public:
    using ActorPoint = Impl::Shared::SpawnPoint<Impl::Shared::Configs::Actor::ActorConfig>;

    struct BotSpawnPoint
    {
        Lib::Engine::Ref<Lib::Engine::SceneNode> Place;
        AB<Impl::Shared::Configs::BotConfig> Bot;

        Lib::Engine::Vector2 MapPosition() const;

        static void Describe(Lib::Engine::TypeBuilder<BotSpawnPoint>& type);
    };

    // Markers that hold nothing are left out.
    std::vector<ActorPoint> GetStageSpawnPoints() const;
    const std::vector<BotSpawnPoint>& GetBotSpawnPoints() const { return _botSpawnPoints; }

    static void Describe(Lib::Engine::TypeBuilder<SpawnStage>& type);

private:
    std::vector<Lib::Engine::Ref<Impl::Shared::ActorSpawnPointBehaviour>> _spawnPointBehaviours;
    std::vector<BotSpawnPoint> _botSpawnPoints;
};

// until the human wears or carries all of them
class WaitForEquipmentStage final : public ABattleTutorialStage
{
public:
    const std::vector<AB<Impl::Shared::Configs::IItemConfig>>& EquippedItems() const { return _equippedItems; }

    static void Describe(Lib::Engine::TypeBuilder<WaitForEquipmentStage>& type);

private:
    std::vector<AB<Impl::Shared::Configs::IItemConfig>> _equippedItems;
};

// until anybody casts it
class WaitForCastStage final : public ABattleTutorialStage
{
public:
    AB<Impl::Shared::Configs::AbilityConfig> Ability;

    static void Describe(Lib::Engine::TypeBuilder<WaitForCastStage>& type);
};

}
