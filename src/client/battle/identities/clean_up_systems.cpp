#include "client/battle/identities/clean_up_systems.h"

#include "battle/foundation/components/view_components.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/foundation/space/space_components.h"
#include "client/battle/identities/destroy_identities_system.h"
#include "client/presentation/audio/audio_effect_proxy.h"
#include "engine_support/scene/application_state.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Component;
using App::Client::Battle::Audio::AudioEffectProxy;
using Shared::Component::DestroyAfterFadeOut;
using Shared::Configs::FeedbackView;

void DestroyAfterFadeOutSystem::OnCreate()
{
    _requested = MakeQuery().All<DestroyAfterFadeOutRequest, DestroyAfterFadeOut>();
    _fading = MakeQuery().All<DestroyAfterFadeOutTimer>();
    _fadingSounds = MakeQuery().All<DestroyAfterFadeOutTimer, AudioEffectProxy>();
}

void DestroyAfterFadeOutSystem::OnUpdate()
{
    auto& entities = EntityManager();

    _fading.ForEach([&](Entity view, DestroyAfterFadeOutTimer& timer) {
        if (timer.IsFinished())
            DestroyIdentitiesSystem::DestroyEntity(entities, view);
        else
            timer.Tick(Time().Delta);
    });
    _fadingSounds.ForEach(
        [](DestroyAfterFadeOutTimer& timer, AudioEffectProxy& sound) { sound.FadeOut(timer.State()); });

    // their timers count from the next frame on
    _requested.ForEach([&](Entity view, DestroyAfterFadeOut& fade) {
        if (auto* effect = entities.Find<FeedbackView>(view))
            effect->StartFadeOut();
        entities.Add(view, DestroyAfterFadeOutTimer(std::fmin(fade.FadeOutTime, LONGEST_FADE_SECONDS)));
        entities.Remove<DestroyAfterFadeOutRequest>(view);
    });
}

void DestroyAfterFadeOutSystem::DestroyAllFading()
{
    if (Lib::Engine::ApplicationState::IsQuitting)
        return;

    for (auto& views : {_requested, _fading})
        views.ForEach([&](Entity view) { DestroyIdentitiesSystem::DestroyEntity(EntityManager(), view); });
}

void DestroyEmptyFadingVfxSystem::OnCreate() { _fading = MakeQuery().All<DestroyAfterFadeOutTimer, FeedbackView>(); }

void DestroyEmptyFadingVfxSystem::OnUpdate()
{
    _fading.ForEach([&](Entity view, FeedbackView& effect) {
        if (effect.NoParticles())
            DestroyIdentitiesSystem::DestroyEntity(EntityManager(), view);
    });
}

void DestroyChildSystem::OnCreate() { _children = MakeQuery().All<ParentComponent>(); }

void DestroyChildSystem::OnUpdate()
{
    _children.ForEach([&](Entity child, ParentComponent& parent) {
        if (!EntityManager().Exists(parent.Value))
            DestroyIdentitiesSystem::DestroyEntity(EntityManager(), child);
    });
}

}
