#include "battle/foundation/model/view_templates.h"

#include "engine/describe/type_builder.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void FeedbackView::OnCreated()
{
    std::vector<Lib::Engine::ParticleSystem*> systems;
    Node().FindComponentsBelow(systems);
    for (auto* system : systems)
        _emissionState.push_back({system, system->IsEmissionOn});
}

void FeedbackView::StartFadeOut()
{
    for (auto& emission : _emissionState)
        if (emission.System)
            emission.System->IsEmissionOn = false;
}

bool FeedbackView::NoParticles() const
{
    return std::ranges::none_of(_emissionState,
                                [](auto& emission) { return emission.System && emission.System->LiveCount() > 0; });
}

void FeedbackView::TearDown()
{
    for (auto& emission : _emissionState)
        if (emission.System)
            emission.System->IsEmissionOn = emission.IsOn;
}

void FeedbackView::Describe(Lib::Engine::TypeBuilder<FeedbackView>& type)
{
    type.Define<Lib::Engine::SceneBehaviour>({FIELD(FadeOutTime), FIELD(DestroyAfterFadeout)});
}

void StatusFeedbackView::Describe(Lib::Engine::TypeBuilder<StatusFeedbackView>& type)
{
    type.Define<Lib::Engine::Component>({FIELD(VfxAttachPlace, .Json = "_vfxAttachPlace")});
}

void VFxForDuration::Describe(Lib::Engine::TypeBuilder<VFxForDuration>& type)
{
    type.Define<Lib::Engine::Component>({FIELD(TimeToLive)});
}

void VfxMannequin::AttachVfx(Lib::Engine::SceneNode& vfx, Shared::Component::Effect::VfxAttachPlace place) const
{
    auto* part = place == Shared::Component::Effect::VfxAttachPlace::Origin ? nullptr : _dictionary.Find(place);
    auto* root = Mannequin ? Mannequin.Get() : &Node();

    vfx.SetParent(part && *part ? part->Get() : root, false);
    vfx.GetTransform().SetLocalPosition({0, 0, 0});
    vfx.GetTransform().SetLocalRotation({1, 0, 0, 0});
}

void VfxMannequin::Describe(Lib::Engine::TypeBuilder<VfxMannequin>& type)
{
    type.Define<Lib::Engine::Component>({FIELD(Mannequin), FIELD(_dictionary)});
}

}

namespace Mechanic::Battle::Impl::Shared::Component::Effect
{

void Describe(Lib::Engine::EnumBuilder<VfxAttachPlace>& values)
{
    values.Define({VALUE(None), VALUE(Origin), VALUE(Head), VALUE(HandLeft), VALUE(HandRight), VALUE(Pelvis),
                   VALUE(LegLeft), VALUE(LegRight)});
}

}

namespace App::Client::Battle::Audio
{

void AudioKey::Describe(Lib::Engine::TypeBuilder<AudioKey>& type) { type.Define<Lib::Engine::Asset>({}); }

}
