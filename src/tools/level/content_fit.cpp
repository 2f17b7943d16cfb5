/*
 * Holds finished map reports against the loaded content and returns each mismatch as a line of
 * text. CheckFit first looks at the spawn tables, which belong to no single map, and then takes
 * the maps one by one: room round their bodies, colliders in their scenes, starts for their
 * scenarios. Faults in content reach the result through the callback of the ContentInspection;
 * those of a map gather in a MapFaults and are appended once its checks are done. The store has to
 * outlive the call's work, since configs are used by pointer.
 */
#include "tools/level/content_fit.h"

#include "battle/actors/chest_config.h"
#include "battle/actors/monster_config.h"
#include "battle/match/ground/spawn_point_table.h"
#include "config/app_settings/app_settings.h"
#include "config/game_config/game_config.h"
#include "config/scenarios/death_zone_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_config.h"
#include "engine/assets/content_checks.h"
#include "engine/base/format.h"
#include "engine/physics2d/scene_collider2d.h"
#include "engine/scene/scene_node.h"
#include "tools/level/map_reading.h"
#include "tools/level/scene_text.h"

#include <algorithm>
#include <set>

namespace App::Level
{

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Configs;
using App::Settings::AppSettings;

namespace
{

// Asks for the entry under MIN_CATEGORY alone, so a table that has just higher categories is
// reported too.
template <class Table>
void CheckFirstCategory(ContentInspection& content)
{
    content.ForEach<Table>([&](Table& table) {
        if (!table.CategoryConfigs().Find(Table::MIN_CATEGORY))
            content.Report(table, "_categoryConfigs", Format("the category {0}", Table::MIN_CATEGORY), "none");
    });
}

// CheckFit tries each body with three table types. A table that doesn't load as this type is
// therefore passed over in silence and not reported as missing.
template <class Table>
void CheckRoom(const MapReport::Body& body, AssetStore& store, MapFaults& faults)
{
    auto* table = store.Load<Table>(SpawnTableAddress(body.Table));
    if (!table)
        return;
    // The first config that is too large ends the check, so a body gets at most one report per
    // table type, and not necessarily about the largest. A radius equal to the room still fits.
    // Items without a config are skipped, and a negative room is shown as 0.
    for (auto& category : table->CategoryConfigs())
        for (auto& item : category.Value)
            if (item.Config && item.Config->ColliderRadius > body.Room)
                return faults.Report(
                    body.Entry, body.At,
                    Format("room for the radius {0} of {1}", item.Config->ColliderRadius, item.Config->Name()),
                    Format("{0:0.#}", std::max(body.Room, 0.f)));
}

// The graph was baked without the author's nodes.
void CheckOwnNodes(const MapReport& map, AssetStore& store, MapFaults& faults)
{
    // A scene that the store doesn't find is left out without a fault.
    if (auto* scene = store.Find("Scenes/" + map.Map))
        scene->VisitObjects([&](Object& component) {
            // The root decides, not the direct parent: a collider at any depth below TwinsRoot
            // passes, one under another root is reported where it stands.
            if (auto* collider = dynamic_cast<SceneCollider2D*>(&component);
                collider && collider->Node().Root().Name() != TwinsRoot)
                faults.Report("Nodes", collider->GetTransform().Position(), "props for all that blocks",
                              "a collider on " + collider->Node().Name());
        });
}

// What a ring doesn't use of its quota goes on to the next one outwards.
int QuotaFor(const ScenarioConfig& scenario, StartRing ring)
{
    // Without selection by type the rings share one quota, and the ring of the start has no say.
    if (!scenario.SelectStartPositionsByType)
        return scenario.MaxAvailableStartPositions;
    // With quotas of 2, 3 and 4 the centre may use 2, the middle 2 + 3 = 5 and the edge 9. A ring
    // whose own quota is 0 can thus still offer a start.
    return scenario.MaxAvailableCenterStartPositions +
           (ring != StartRing::Center ? scenario.MaxAvailableMiddleStartPositions : 0) +
           (ring == StartRing::Edge ? scenario.MaxAvailableEdgeStartPositions : 0);
}

// Wherever the first circle comes to lie.
bool IsSafe(Vector2 start, const ScenarioConfig& scenario, const DeathZoneStage& circle)
{
    // A locked circle has a known centre and doesn't move. Otherwise it may be shifted in any
    // direction, so the full shift is added to the distance as the worst case. A start 30 from the
    // centre with a shift of 0.5 * 20 counts as 40 away, which a radius of 50 less a minimum
    // distance of 5 still allows.
    const bool isLocked = scenario.LockDeathZoneStartPosition;
    const Vector2 centre = isLocked ? scenario.DeathZoneStartPosition : DeathZoneConfig::GetDeathZoneFirstStageCenter();
    const float shift = isLocked ? 0 : circle.ShiftFactor * circle.RadiusChange;
    return glm::distance(start, centre) + shift <= std::abs(circle.Radius - scenario.StartPositionMinDeathZoneDistance);
}

// One and the same start has to lie well in all circles; two starts that suit one circle each
// don't do. With no circles the quota alone decides.
bool OffersAStart(const ScenarioConfig& scenario, std::span<const DeathZoneStage* const> circles, const MapReport& map)
{
    // no start position of a map has a tag
    return !scenario.StartPositionTag && std::ranges::any_of(map.Starts, [&](auto& start) {
        return QuotaFor(scenario, start.Ring) > 0 &&
               std::ranges::all_of(circles, [&](auto* circle) { return IsSafe(start.At, scenario, *circle); });
    });
}

void CheckScenarios(const MapReport& map, ContentInspection& content, MapFaults& faults)
{
    const bool isTutorial = map.Map == AppSettings::SCENE_NAME_TUTORIAL_MAP;
    // Scenarios don't say themselves that they belong to the tutorial; it follows from the game
    // mode that lists them, so the modes are read first.
    std::set<const ScenarioConfig*> tutorials;
    content.ForEach<GameModeConfig>([&](GameModeConfig& mode) {
        if (mode.MetaId == "tutorial")
            for (auto* scenario : mode.AuthoredScenarios())
                tutorials.insert(scenario);
    });
    // Holds the first stage of each game config's default death zone, by pointer into the config.
    // A game without such a zone or stage sets no condition.
    std::vector<const DeathZoneStage*> circles;
    content.ForEach<GameConfig>([&](GameConfig& game) {
        if (auto* zone = (isTutorial ? game.TutorialDeathZone : game.DeathZone).DefaultConfig();
            zone && zone->IsThereStage(0))
            circles.push_back(&zone->GetDeathZoneStage(0));
    });
    // The tutorial map is held against tutorial scenarios and the other maps against the rest,
    // which is what the comparison with isTutorial does. The first start merely lends the report a
    // place.
    content.ForEach<ScenarioConfig>([&](ScenarioConfig& scenario) {
        if (tutorials.contains(&scenario) == isTutorial && !OffersAStart(scenario, circles, map))
            faults.Report("Starts", map.Starts.front().At, "one that the scenario " + scenario.Name() + " can offer",
                          "none");
    });
}

}

std::vector<std::string> CheckFit(std::span<const MapReport> maps, AssetStore& store)
{
    std::vector<std::string> texts;
    ContentInspection content(store, [&](const ContentFault& fault) { texts.push_back(fault.Text()); });
    CheckFirstCategory<ActorSpawnPointTable>(content);
    CheckFirstCategory<ChestSpawnPointTable>(content);
    CheckFirstCategory<MonsterSpawnPointTable>(content);
    CheckFirstCategory<LootSpawnPointTable>(content);

    for (auto& map : maps)
    {
        // A MapFaults of its own for each map ties the reports to that map's file.
        MapFaults faults(MapFile(map.Map));
        for (auto& body : map.Bodies)
        {
            CheckRoom<ActorSpawnPointTable>(body, store, faults);
            CheckRoom<ChestSpawnPointTable>(body, store, faults);
            CheckRoom<MonsterSpawnPointTable>(body, store, faults);
        }
        CheckOwnNodes(map, store, faults);
        CheckScenarios(map, content, faults);
        texts.insert(texts.end(), faults.Texts().begin(), faults.Texts().end());
    }
    return texts;
}

}
