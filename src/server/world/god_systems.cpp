/*
 * Runs two aids for human players: one refills health that has fallen low, the other applies an
 * effect at intervals. Both find their entities by a query for living, tagged players without a
 * bot id, and both ask for their setting during updates, not at creation.
 */
#include "server/world/god_systems.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/factory/create_effect.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/app_settings/app_settings.h"
#include "config/resources/resource_provider.h"
#include "engine/base/checked.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using App::Settings::AppSettings;
using Component::Identity;
using Component::Snapshot::TagPlayer;
using Component::Space::TransformComponent;
using Server::Component::BotIdComponent;
using namespace Component::Stats;

void PlayerGodMode::OnCreate()
{
    _humans = MakeQuery().All<TagAlive, TagPlayer, Health, HealthMax>().None<BotIdComponent>();
}

void PlayerGodMode::OnUpdate()
{
    constexpr float DangerousShare = 0.15f;
    _humans.ForEach([](Health& health, HealthMax& most) {
        // With 14 of 100 the share is 0.14 and health goes back to 100, while 20 of 100 is left
        // alone. Health at or below zero counts as low too, which is why this must run before the
        // death trigger.
        if (float(health.Value) / float(most.Value) < DangerousShare && AppSettings::IsPlayerGodModeEnabled())
            health.Value = most.Value;
    });
}

void PlayerGodSpeed::OnCreate()
{
    _humans = MakeQuery().All<TransformComponent, Identity, TagAlive, TagPlayer>().None<BotIdComponent>();
    _effect = Lib::Engine::Resources::ResourceProvider::Instance().FindAtPath<Configs::EffectConfig>(
        "Config/Effects/Debug/PlayerGodSpeed");
}

void PlayerGodSpeed::OnUpdate()
{
    // As the last application starts at 0, the first one waits until the clock reaches 10. Whoever
    // joins in between waits for the next round.
    if (!AppSettings::IsPlayerGodSpeedEnabled() || Time().Elapsed - _lastApplication < COOLDOWN_PERIOD)
        return;
    _lastApplication = Time().Elapsed;

    auto& effect = Lib::Engine::Deref(_effect);
    _humans.ForEach([&](Entity human, Identity& identity, TransformComponent& place) {
        // The effect goes through a command buffer, because entities must not be created while the
        // query walks over them. The human is both its aim and its subject.
        CreateEffect(PostUpdateCommands(), GetEffectArchetype(),
                     {.EffectConfig = ResourceId<Configs::EffectConfig>::GetId(&effect),
                      .InheritTransform = effect.InheritTransform,
                      .Aim = human,
                      .Subject = {human, identity.Value}},
                     place);
    });
}

}
