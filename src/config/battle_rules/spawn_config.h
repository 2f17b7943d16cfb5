#pragma once

#include "engine/assets/asset.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How players are told that something appears.
struct NotificationSettings
{
    bool EnableNotification = false;
    float NotifyTimer = 0; // seconds after the stage has begun
    std::string MessageKey;

    static void Describe(Lib::Engine::TypeBuilder<NotificationSettings>& type);
};

// From so many players near a point on, it spawns by this chance in percent.
struct SpawnCondition
{
    std::uint32_t PlayersNearby = 0;
    std::uint32_t Probability = 0;

    static void Describe(Lib::Engine::TypeBuilder<SpawnCondition>& type);
};

// What appears on the map once in each stage of the death zone. Times are in seconds.
class ISpawnConfig : public Lib::Engine::Asset
{
public:
    float SpawnTimer = 0; // after the stage has begun
    float Radius = 0;     // within which players count as near
    Configs::NotificationSettings NotificationSettings;
    std::vector<SpawnCondition> SpawnConditions;
    std::vector<std::int32_t> IgnoreZoneStages;

    // Of a point with so many players near it, in percent. Below the first condition nothing spawns.
    std::uint32_t ProbabilityFor(std::uint32_t playersNearby) const;

    // how long it takes to appear, and then to finish that
    virtual float GetSpawnDuration() const { return 0; }
    virtual float GetEndSpawnDuration() const { return 0; }

    static void Describe(Lib::Engine::TypeBuilder<ISpawnConfig>& type);
};

}
