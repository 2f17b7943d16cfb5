/*
 * Puts circles under teammates who are knocked down and animates them. On each update the system
 * stamps the circles of those who lie with the server time, creating missing ones, and then lets
 * go of circles whose stamp is too old. A circle has its own states: Show starts it as waiting,
 * Fill and StopFill switch between being raised and waiting, and Hide fades it until it returns
 * itself to the pool. The stamp serves twice, as the sign of life for the system and as the clock
 * of the fill.
 */
#include "client/presentation/teams/teammate_raise_circle.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/battle/identities/create_identity_system.h"
#include "client/battle/identities/view_paths.h"
#include "client/presentation/teams/update_teammate_system.h"
#include "config/battle_rules/team_config.h"
#include "config/battle_rules/teammate_knock_down_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/resources/resource_provider.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/render/material.h"
#include "engine/render/renderer.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/scene/application_state.h"

#include <glm/common.hpp>

namespace Mechanic::Battle::Impl::Client
{

using namespace Lib::Engine;
using Component::SmoothDelayedServerTime;
using Component::Teams::TeammateRaiseCircle;
using Pooling::ObjectPool;
using Shared::Component::Identity;
using Shared::Component::Snapshot::TagMainPlayer;
using Shared::Component::Snapshot::TagPlayer;
using Shared::Component::Stats::RaiseCountdownTimer;
using Shared::Component::Stats::TagKnockedDown;
using Shared::Configs::TeammateKnockDownConfig;
using System::Teams::TeammateKnockdownRaiseCounterViewSystem;

static Color Mixed(const Color& a, const Color& b, float share)
{
    return {glm::mix(a.R, b.R, share), glm::mix(a.G, b.G, share), glm::mix(a.B, b.B, share), glm::mix(a.A, b.A, share)};
}

void TeammateRaiseCircle::Show(const TeammateKnockDownConfig& knockDownConfig)
{
    // Has to come first: MoveColor below and the later updates read the config through this
    // pointer. It isn't owned, so the config must outlive the circle's use.
    _knockDownConfig = &knockDownConfig;
    _scalerTransform->SetLocalScale(Vector3(knockDownConfig.RaiseRadius));
    _colorLerpT = 0;
    // Moves nothing, but writes the idle colour and alpha over what an earlier use of the pooled
    // circle left.
    MoveColor(0);
    StopFill();
}

// Called again on each update while the raise lasts. It keeps the start; OnUpdate turns that into
// progress.
void TeammateRaiseCircle::Fill(float startTime)
{
    _state = CircleState::ReceivingHelp;
    _raiseStart = startTime;
}

void TeammateRaiseCircle::StopFill()
{
    _state = CircleState::NeedsHelp;
    SetFillFactor(0);
}

void TeammateRaiseCircle::Hide()
{
    _state = CircleState::Hiding;
    // Kept so that the fade takes equally long from whatever alpha it begins with.
    _hidingAlpha = _alpha;
    SetFillFactor(1);
}

// Makes OnUpdate do nothing until the next Show.
void TeammateRaiseCircle::TearDown() { _state = CircleState::NeverShown; }

void TeammateRaiseCircle::OnUpdate()
{
    if (_state == CircleState::NeverShown)
        return;

    // The setting divides, so it acts as the duration of a full traversal: with 0.5 and a delta of
    // 0.1 the step is 0.2, and five such updates go all the way.
    const float step = static_cast<float>(Clock::Delta()) / _knockDownConfig->ColorTraversalSpeed;
    switch (_state)
    {
    case CircleState::NeverShown:
        break;
    case CircleState::NeedsHelp:
        MoveColor(-step);
        break;
    case CircleState::ReceivingHelp:
        MoveColor(step);
        // A raise begun at 20 with a RaiseTime of 4 is a quarter full at 21. The clamp holds 0
        // while the delayed time still lies before the start, and 1 when the raise runs over.
        SetFillFactor(std::clamp((_serverTime - _raiseStart) / _knockDownConfig->RaiseTime, 0.f, 1.f));
        break;
    case CircleState::Hiding:
        // From 0.6, a step of 0.2 takes off 0.12 in each update.
        SetAlpha(_alpha - _hidingAlpha * step);
        // Negated so that a NaN alpha ends the fade too; with a plain comparison to 0 such a
        // circle would never go back.
        if (!(_alpha > 0))
            ObjectPool::ReturnOrDestroy(Node());
        break;
    }
}

void TeammateRaiseCircle::MoveColor(float amount)
{
    static const int MAIN_COLOR = ShaderPropertyId("_Main_Color");

    auto& config = *_knockDownConfig;
    // An interrupted raise goes back from where the colour stood. Without the clamp a long wait
    // would pile up negative values that the next raise had to work off first.
    _colorLerpT = std::clamp(_colorLerpT + amount, 0.f, 1.f);
    const float share = config.ColorTraversalCurve.Evaluate(_colorLerpT);
    Material().SetColor(MAIN_COLOR, Mixed(config.IdleColor, config.RaiseInProgressColor, share));
    SetAlpha(glm::mix(config.IdleAlpha, config.RaiseInProgressAlpha, share));
}

void TeammateRaiseCircle::SetFillFactor(float factor)
{
    static const int FILL_FACTOR = ShaderPropertyId("_Fill_Factor");
    Material().SetFloat(FILL_FACTOR, factor);
}

void TeammateRaiseCircle::SetAlpha(float alpha)
{
    static const int OVERALL_ALPHA = ShaderPropertyId("_Overall_Alpha");
    // Remembered because Hide and the fade go on from it.
    _alpha = alpha;
    Material().SetFloat(OVERALL_ALPHA, alpha);
}

Material& TeammateRaiseCircle::Material() const { return *_renderer->OwnMaterial(); }

void TeammateRaiseCircle::Describe(TypeBuilder<TeammateRaiseCircle>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_scalerTransform, .Required = true),
        FIELD(_renderer, .Required = true),
    });
}

void TeammateKnockdownRaiseCounterViewSystem::OnCreate()
{
    RequireSingleton<TagMainPlayer>();
    _query = MakeQuery().All<TagPlayer, TagKnockedDown, Identity>();
}

void TeammateKnockdownRaiseCounterViewSystem::OnUpdate()
{
    // that without a snapshot is seen by nobody, so circles end this much after the last one
    constexpr float longestGap = 0.1f;

    const float serverTime = EntityManager().GetSingleton<SmoothDelayedServerTime>().Value;
    // Goes before the clean-up: a circle stamped here has age 0 there and isn't hidden in the same
    // update.
    _query.ForEach([&](Entity player, Identity& identity) {
        if (_teammates.TryGetTeammateInfo(identity.Value))
            ShowCircle(player, identity.Value, serverTime);
    });

    // The entry goes at once while the circle fades on its own; if its player is knocked down
    // again meanwhile, he gets another one. Entries that ShowCircle left empty go as well.
    std::erase_if(_raiseCircles, [&](auto& entry) {
        auto& circle = entry.second;
        // Stamped at 12.00, a circle stays at 12.05 and is hidden at 12.15.
        if (circle && serverTime - circle->LastUpdatedServerTime() <= longestGap)
            return false;
        if (circle)
            circle->Hide();
        return true;
    });
}

void TeammateKnockdownRaiseCounterViewSystem::ShowCircle(Entity player, std::uint32_t identity, float serverTime)
{
    auto& circle = _raiseCircles[identity];
    if (!circle)
    {
        // Without a view there is no place for the circle. The entry stays empty, so a later
        // update tries again.
        const auto* view = EntityManager().Find<IdentityProxy>(_views.FindView(identity));
        if (!view)
            return;

        using Shared::Configs::GameConfigProvider;
        const auto* blueprint =
            Resources::ResourceProvider::Instance().FindAtPath<SceneNode>(ViewPaths::TEAMMATE_RAISE_CIRCLE);
        // The position is read at this moment; later calls don't move the circle.
        circle = ObjectPool::Take(blueprint, view->GetTransform().Position(), Quaternion(1, 0, 0, 0), nullptr)
                     .FindComponent<TeammateRaiseCircle>();
        circle->Show(*GameConfigProvider::Instance().GetGameConfig().TeamConfig->TeammateKnockDownConfig());
    }

    circle->UpdateServerTime(serverTime);
    if (auto* raise = EntityManager().Find<RaiseCountdownTimer>(player))
        circle->Fill(raise->CounterStartup);
    else if (circle->IsFilling())
        circle->StopFill();
}

void TeammateKnockdownRaiseCounterViewSystem::OnDestroy()
{
    if (ApplicationState::IsQuitting)
        return;
    // Circles that already fade are no longer in the map and finish by themselves; those still
    // held go back without a fade.
    for (auto& [identity, circle] : _raiseCircles)
        if (circle)
            ObjectPool::ReturnOrDestroy(circle->Node());
}

}
