/*
 * Shows, fades and places the effects of a battle, mostly by walking the particle systems below an
 * effect's root node. FeedbackView notes in OnCreated which systems emit; StartFadeOut stops them
 * all, NoParticles then tells when the last particle is gone, and TearDown puts the noted emission
 * back for the next user of a pooled copy. The chosen level of detail and the time scale are not
 * reset there. VFxForDuration instead watches its own time, and VfxMannequin finds the node on
 * which an effect sits.
 */
#include "battle/foundation/model/view_templates.h"

#include "battle/foundation/model/lod_component.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/scene_node.h"
#include "engine_support/scene/layer_holder.h"
#include "engine_support/scene/scene_node_extension.h"

namespace App::Client::Battle::Views
{

void LODRootSerializedSceneBehaviour::ApplyLOD(int level)
{
    // The flag is set before the search, so it runs once even if it finds nothing. Systems that
    // join the tree later, or have no LODComponent above them, are never switched here.
    if (!std::exchange(_hasCollected, true))
    {
        std::vector<Lib::Engine::ParticleSystem*> systems;
        Node().FindComponentsBelow(systems);
        for (auto* system : systems)
            if (auto layer =
                    system->Node().FindComponentAbove<Mechanic::Battle::Impl::Client::Component::LODComponent>())
                _details.push_back({&system->Node(), layer->LOD});
    }

    // At level 1 a detail of layer 0 goes off, while those of layers 1 and 2 are on.
    for (auto& detail : _details)
        detail.Node->SetActive(detail.Layer >= level);
}

void LODRootSerializedSceneBehaviour::TearDown()
{
    using Lib::Engine::LayerHolder;
    // Only the root's layer is asked, but the whole tree is changed. A root on another layer than
    // the hidden one keeps it.
    if (Node().Layer() == LayerHolder::NOT_VISIBLE_LAYER)
        SetLayerRecursively(Node(), LayerHolder::DEFAULT_LAYER);
}

}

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
    // Also true for an effect without particle systems, so waiting for its particles ends at once.
    return std::ranges::none_of(_emissionState,
                                [](auto& emission) { return emission.System && emission.System->LiveCount() > 0; });
}

void FeedbackView::SetTimeScale(float scale)
{
    // The exchange stores the new scale and compares the old one, so repeating a scale costs no
    // search. As it begins at 1, a first call with 1 does nothing.
    if (std::exchange(_timeScale, scale) == scale)
        return;

    std::vector<Lib::Engine::ParticleSystem*> systems;
    // Searches afresh instead of using _emissionState, which holds only what OnCreated found.
    Node().FindComponentsBelow(systems, true);
    for (auto* system : systems)
        system->SimulationSpeed = scale;
}

void FeedbackView::TearDown()
{
    // This override replaces the base's TearDown, so without the call a hidden effect would stay
    // on the hidden layer.
    LODRootSerializedSceneBehaviour::TearDown();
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
    // The place is described under its own JSON name. TargetIdentity is left out, so it has to be
    // set in code.
    type.Define<Lib::Engine::SceneBehaviour>({FIELD(VfxAttachPlace, .Json = "_vfxAttachPlace")});
}

void VFxForDuration::OnEnabled()
{
    // Each enabling starts the time anew, so a reused copy gets its full TimeToLive: enabled at 10
    // with 2 seconds, it ends at the first update from 12 on.
    _startTime = Lib::Engine::Clock::Now();
    _isStarted = true;
}

void VFxForDuration::OnUpdate()
{
    if (!_isStarted || Lib::Engine::Clock::Now() - _startTime < TimeToLive)
        return;

    // one that stands in a scene is left to whoever switches it
    _isStarted = false;
    if (auto poolable = Node().FindComponent<Lib::Engine::Pooling::PoolableObject>())
        poolable->ReturnToPool();
}

void VFxForDuration::Describe(Lib::Engine::TypeBuilder<VFxForDuration>& type)
{
    type.Define<Lib::Engine::SceneBehaviour>({FIELD(TimeToLive)});
}

void VfxMannequin::AttachVfx(Lib::Engine::SceneNode& vfx, Shared::Component::Effect::VfxAttachPlace place) const
{
    // Origin skips the dictionary even if that has an entry for it. A missing entry and an entry
    // with an empty reference both lead to the root, which is this component's own node when
    // Mannequin is not set.
    auto* part = place == Shared::Component::Effect::VfxAttachPlace::Origin ? nullptr : _dictionary.Find(place);
    auto* root = Mannequin ? Mannequin.Get() : &Node();

    vfx.SetParent(part && *part ? part->Get() : root, false);
    // Position and rotation are relative to the parent, so they are reset after it is set. The
    // scale is not touched here.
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
