#include "client/presentation/panels/create_floating_text_system.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/events/event_components.h"
#include "battle/foundation/events/health_changed_event.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/stats/status/status_config.h"
#include "client/battle/hud/widgets/floating_text_views.h"
#include "client/battle/world/camera_proxy.h"
#include "config/battle_rules/floating_text_colors_config.h"
#include "config/battle_rules/floating_text_config.h"
#include "config/battle_rules/floating_text_config_bundle.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/loop/clock.h"
#include "engine/loop/guard.h"
#include "engine/scene/scene_node.h"
#include "engine_support/pooling/object_pool.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Client
{

void FloatingTextProxy::Describe(Lib::Engine::TypeBuilder<FloatingTextProxy>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(HpFloatingTextViewBlueprint, .Required = true),
        FIELD(CritHpFloatingTextViewBlueprint, .Required = true),
        FIELD(MissViewBlueprint, .Required = true),
        FIELD(StatusViewBlueprint, .Required = true),
        FIELD(ImmuneViewBlueprint, .Required = true),
    });
    type.Needs<ECS::SceneNodeEntity>();
}

}

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Events::Payload;
using Client::Component::TagDataFromServer;
using Events::EventPosition;
using Lib::Engine::Pooling::ObjectPool;

void CreateFloatingTextSystem::OnCreate()
{
    auto& config = Shared::Configs::GameConfigProvider::Instance().GetGameConfig();
    _motions = &Lib::Engine::Deref(config.FloatingTextConfigBundle);
    _colors = &Lib::Engine::Deref(config.FloatingTextColorsConfig);

    RequireSingleton<CameraProxy>();
    RequireSingleton<FloatingTextProxy>();
    _changes = MakeQuery().All<TagDataFromServer, HealthChangedEvent, EventPosition>();
    _misses = MakeQuery().All<TagDataFromServer, MissEvent, EventPosition>();
    _immune = MakeQuery().All<TagDataFromServer, ImmuneEvent, EventPosition>();
    _statuses = MakeQuery().All<TagDataFromServer, StatusAppliedEvent, EventPosition>();
}

void CreateFloatingTextSystem::OnUpdate()
{
    auto& camera = EntityManager().GetSingleton<CameraProxy>();
    auto& texts = EntityManager().GetSingleton<FloatingTextProxy>();

    _changes.ForEach(
        [&](HealthChangedEvent& event, EventPosition& place) { CreateNumber(camera, texts, place.Position, event); });
    _misses.ForEach([&](EventPosition& place) {
        ObjectPool::Take(texts.MissViewBlueprint, &texts.Node())
            .Init(&camera, place.Position, *_motions->MissFloatingTextConfig, _colors->MissColor);
    });
    _immune.ForEach([&](EventPosition& place) {
        ObjectPool::Take(texts.ImmuneViewBlueprint, &texts.Node())
            .Init(&camera, place.Position, *_motions->ImmuneFloatingTextConfig, _colors->ImmuneColor);
    });
    _statuses.ForEach([&](StatusAppliedEvent& event, EventPosition& place) {
        Lib::Engine::Guard(this, [&] { CreateStatusFloating(camera, texts, place.Position, event); });
    });
}

bool CreateFloatingTextSystem::RisingText::IsOverSameAs(const RisingText& other) const
{
    return IsSelf == other.IsSelf && (IsSelf || glm::distance(Place, other.Place) < 0.5f);
}

int CreateFloatingTextSystem::TakeRow(std::vector<RisingText>& texts, RisingText text)
{
    std::erase_if(texts, [now = Lib::Engine::Clock::Now()](auto& other) { return other.End <= now; });
    while (std::ranges::any_of(texts, [&](auto& other) { return other.Row == text.Row && other.IsOverSameAs(text); }))
        ++text.Row;
    texts.push_back(text);
    return text.Row;
}

// Two of one moment would be read as one number, so they stand side by side.
void CreateFloatingTextSystem::CreateNumber(CameraProxy& camera, FloatingTextProxy& texts, Vector2 position,
                                            const HealthChangedEvent& event)
{
    constexpr double moment = 0.2; // seconds: then the first has risen out of the way
    constexpr float width = 1.5f;

    const int row =
        TakeRow(event.IsDps() ? _newTicks : _newHits, {position, event.IsSelf(), Lib::Engine::Clock::Now() + moment});
    const float side = width * float((row + 1) / 2) * (row % 2 == 0 ? -1 : 1);
    auto& blueprint = event.IsCrit() ? texts.CritHpFloatingTextViewBlueprint : texts.HpFloatingTextViewBlueprint;
    ObjectPool::Take(blueprint, &texts.Node()).Init(&camera, position + Vector2(side, 0), event, *_colors, *_motions);
}

// One that still rises over a fighter isn't written again.
void CreateFloatingTextSystem::CreateStatusFloating(CameraProxy& camera, FloatingTextProxy& texts, Vector2 position,
                                                    const StatusAppliedEvent& event)
{
    auto& status = Lib::Engine::Deref(event.StatusConfigId.Resource());
    if (status.NameKey.find_first_not_of(" \t\r\n") == std::string::npos)
        return;

    const double now = Lib::Engine::Clock::Now();
    const auto& motion = *_motions->StatusFloatingTextConfig;
    const RisingText text{position, event.IsSelf, now + motion.Duration, &status};
    if (std::ranges::any_of(_risingStatuses, [&](auto& other) {
            return other.Status == &status && other.End > now && other.IsOverSameAs(text);
        }))
        return;
    const int row = TakeRow(_risingStatuses, text);
    ObjectPool::Take(texts.StatusViewBlueprint, &texts.Node())
        .Init(&camera, position + Vector2(0, row), status.NameKey, motion, _colors->StatusColor, event.IsSelf);
}

}
