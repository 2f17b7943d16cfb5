#include "battle/match/spawning/a_spawn_system.h"

#include "battle/actors/chest_config.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/loot/loot_category.h"
#include "engine/base/random.h"
#include "net/battle/protocol/events/notification_events.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Space::TransformComponent;

static constexpr std::uint32_t Certain = 100;

static bool IsWithin(Vector2 point, Vector2 centre, float radius)
{
    return glm::dot(point - centre, point - centre) < radius * radius;
}

template <class TConfig>
ASpawnSystem<TConfig>::ASpawnSystem(const Configs::ISpawnConfig& spawnConfig,
                                    Server::IPlayerNotificationSender& notificationSender,
                                    const Configs::ScenarioConfig& scenario)
    : SpawnConfig(spawnConfig),
      NotificationSender(notificationSender),
      _points(SpawnPointProvider<TConfig>(scenario).GetAllSpawnBySystemPoints()),
      _isUsed(_points.size())
{}

template <class TConfig>
void ASpawnSystem<TConfig>::OnCreate()
{
    RequireSingleton<DeathZone>();
    _playersGroup =
        MakeQuery().template All<Component::Snapshot::TagPlayer, TransformComponent, Component::Stats::TagAlive>();
}

template <class TConfig>
void ASpawnSystem<TConfig>::OnUpdate()
{
    const DeathZone& zone = EntityManager().template GetSingleton<DeathZone>();
    if (std::ranges::count(SpawnConfig.IgnoreZoneStages, zone.CurrentIteration) != 0)
        return;

    const auto now = static_cast<float>(Time().Elapsed);
    Stage* stage = _stages.Find(zone.CurrentIteration);
    if (!stage)
        stage = &_stages.Add(zone.CurrentIteration, {now});

    auto& notice = SpawnConfig.NotificationSettings;
    if (notice.EnableNotification && !stage->IsNotified && now - stage->StartTime >= notice.NotifyTimer)
    {
        stage->IsNotified = true;
        Api::Protocol::Message::Events::TextNotificationEvent announcement;
        announcement.MessageKey = notice.MessageKey;
        NotificationSender.SendNotificationToAllPlayers(announcement);
    }

    if (!stage->IsProcessed && now - stage->StartTime >= SpawnConfig.SpawnTimer)
    {
        stage->IsProcessed = true;
        SpawnObjects(Roll(FindCandidates(zone)));
    }
}

template <class TConfig>
auto ASpawnSystem<TConfig>::FindCandidates(const DeathZone& zone) const -> std::vector<ProbabilitySpawnPoint>
{
    const std::uint32_t category = LootCategoryOfStage(zone.CurrentIteration);
    std::vector<ProbabilitySpawnPoint> candidates;
    std::vector<std::size_t> freePoints;
    for (std::size_t index = 0; index < _points.size(); index++)
    {
        const Point& point = _points[index];
        if (_isUsed[index] || !IsWithin(point.Position2D(), zone.CurrentPosition, zone.CurrentRadius))
            continue;
        if (point.UseSystemChanceCalculation)
            freePoints.push_back(index);
        else if (point.Category == category)
            candidates.push_back({index, Certain});
    }

    Lib::Engine::Map<std::size_t, std::uint32_t> playersNear;
    _playersGroup.ForEach([&](TransformComponent& player) {
        for (std::size_t index : freePoints)
            if (IsWithin(player.Position, _points[index].Position2D(), SpawnConfig.Radius))
                playersNear.GetOrAdd(index)++;
    });
    for (auto [index, count] : playersNear)
        candidates.push_back({index, SpawnConfig.ProbabilityFor(count)});
    return candidates;
}

template <class TConfig>
auto ASpawnSystem<TConfig>::Roll(const std::vector<ProbabilitySpawnPoint>& candidates) -> std::vector<Point>
{
    std::vector<Point> winners;
    for (auto [index, probability] : candidates)
        if (Lib::Engine::Random::Float() * Certain <= static_cast<float>(probability))
        {
            _isUsed[index] = true;
            winners.push_back(_points[index]);
        }
    return winners;
}

template class ASpawnSystem<Configs::Actor::MonsterConfig>;
template class ASpawnSystem<Configs::Actor::ChestConfig>;
template class ASpawnSystem<Configs::LootConfig>;

}
