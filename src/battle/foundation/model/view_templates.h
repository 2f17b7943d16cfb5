#pragma once

#include "battle/foundation/components/vfx_attach_place.h"
#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"
#include "engine/scene/component.h"

// Templates that the battle only names and that clients show.
namespace Mechanic::Battle::Impl::Shared::Configs
{

// the root of a visual effect that lasts as long as its entity
class FeedbackView : public Lib::Engine::Component
{
public:
    float FadeOutTime = 2; // seconds
    bool DestroyAfterFadeout = false;

    static void Describe(Lib::Engine::TypeBuilder<FeedbackView>& type);
};

// the root of what shows a status on its carrier
class StatusFeedbackView : public Lib::Engine::Component
{
public:
    Shared::Component::Effect::VfxAttachPlace VfxAttachPlace = Shared::Component::Effect::VfxAttachPlace::None;

    static void Describe(Lib::Engine::TypeBuilder<StatusFeedbackView>& type);
};

// the root of a visual effect that ends by itself
class VFxForDuration : public Lib::Engine::Component
{
public:
    float TimeToLive = 2; // seconds

    static void Describe(Lib::Engine::TypeBuilder<VFxForDuration>& type);
};

// Where effects sit on an actor's model. The battle tells a monster by it when it names a killer.
class VfxMannequin : public Lib::Engine::Component
{
public:
    // the model's root
    Lib::Engine::Ref<Lib::Engine::SceneNode> Mannequin;

    static void Describe(Lib::Engine::TypeBuilder<VfxMannequin>& type);

private:
    Lib::Engine::Map<Shared::Component::Effect::VfxAttachPlace, Lib::Engine::Ref<Lib::Engine::SceneNode>> _dictionary;
};

}

namespace App::Client::Battle::Audio
{

// Names one sound.
class AudioKey : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AudioKey>& type);
};

}
