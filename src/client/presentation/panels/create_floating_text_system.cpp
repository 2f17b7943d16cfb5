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

    _changes.ForEach([&](HealthChangedEvent& event, EventPosition& place) {
        auto& blueprint = event.IsCrit() ? texts.CritHpFloatingTextViewBlueprint : texts.HpFloatingTextViewBlueprint;
        ObjectPool::Take(blueprint, &texts.Node()).Init(&camera, place.Position, event, *_colors, *_motions);
    });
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

void CreateFloatingTextSystem::CreateStatusFloating(CameraProxy& camera, FloatingTextProxy& texts, Vector2 position,
                                                    const StatusAppliedEvent& event)
{
    auto& status = Lib::Engine::Deref(event.StatusConfigId.Resource());
    if (status.NameKey.find_first_not_of(" \t\r\n") == std::string::npos)
        return;

    const double now = Lib::Engine::Clock::Now();
    std::erase_if(_rising, [&](auto& text) { return text.End <= now; });
    auto isOverHim = [&](const RisingStatus& text) {
        return text.IsSelf == event.IsSelf && (event.IsSelf || glm::distance(text.Place, position) < 0.5f);
    };
    if (std::ranges::any_of(_rising, [&](auto& text) { return text.Status == &status && isOverHim(text); }))
        return;
    int row = 0;
    while (std::ranges::any_of(_rising, [&](auto& text) { return text.Row == row && isOverHim(text); }))
        ++row;

    const auto& motion = *_motions->StatusFloatingTextConfig;
    _rising.push_back({&status, position, event.IsSelf, row, now + motion.Duration});
    ObjectPool::Take(texts.StatusViewBlueprint, &texts.Node())
        .Init(&camera, position + Vector2(0, row), status.NameKey, motion, _colors->StatusColor, event.IsSelf);
}

}
