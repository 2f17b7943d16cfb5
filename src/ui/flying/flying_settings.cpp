/*
 * Supplies the scale pulses for the ends of a flight, the sprite for its items, and the
 * descriptions of the settings. Both pulse types build on Pulse and differ in how they start and
 * ease. The handlers from ScaleReset bring the scale back to 1 however a pulse ends.
 */
#include "ui/flying/flying_settings.h"

#include "engine/describe/type_builder.h"
#include "engine/particles/particle_system.h"

namespace Lib::Engine::UI::FlyingItems
{

// Holds the transform by Ref and checks it, since the handler may run after the transform is gone.
static Delegate<void()> ScaleReset(Ref<Transform> transform)
{
    return [transform] {
        if (transform)
            transform->SetLocalScale(Vector3(1));
    };
}

// Strength is the same on each axis: 0.2 swings a scale of 1 up to 1.2 at the most. The reset is
// attached to the kill as well as to completion, so a pulse that is cut short does not leave the
// scale swollen.
static Tween Pulse(Ref<Transform> transform, float strength, float seconds)
{
    return TweenPunch([transform] { return transform->LocalScale(); },
                      [transform](const Vector3& scale) { transform->SetLocalScale(scale); }, Vector3(strength),
                      seconds, 1, 1)
        .LinkTo(transform->Node())
        .SetTarget(transform)
        .OnComplete(ScaleReset(transform))
        .OnKill(ScaleReset(transform));
}

Tween PulsatingPointAnimationSetting::Animate(Transform& transform)
{
    // Also resets the scale when the tween starts to play, which the particle variant leaves out.
    return Pulse(&transform, MaxScale, Duration).OnPlay(ScaleReset(&transform));
}

Tween ParticlePulsatingPointAnimationSetting::Animate(Transform& transform)
{
    return Pulse(&transform, MaxScale, Duration).SetEase(Ease::OutCirc);
}

// Hands over the current sprite; a later SetSprite does not change particles that were set up
// before.
void FlyingBucketSetting::Init(ParticleSystem& particles) const { particles.Picture = _sprite; }

// Has no fields, but the implementations below name it among their bases.
void IFlyPointAnimation::Describe(TypeBuilder<IFlyPointAnimation>& type) { type.Define({}); }

void PulsatingPointAnimationSetting::Describe(TypeBuilder<PulsatingPointAnimationSetting>& type)
{
    type.Define<Asset, IFlyPointAnimation>({FIELD(MaxScale), FIELD(Duration)});
}

void ParticlePulsatingPointAnimationSetting::Describe(TypeBuilder<ParticlePulsatingPointAnimationSetting>& type)
{
    type.Define<Asset, IFlyPointAnimation>({FIELD(MaxScale), FIELD(Duration)});
}

void IFlyingBucketSetting::Describe(TypeBuilder<IFlyingBucketSetting>& type) { type.Define({}); }

void FlyingBucketSetting::Describe(TypeBuilder<FlyingBucketSetting>& type)
{
    // Not an Asset, unlike the pulses: FlyingAnimationSetting holds it through a shared_ptr.
    type.Define<IFlyingBucketSetting>({FIELD(_sprite)});
}

void FlyingAnimationSetting::Describe(TypeBuilder<FlyingAnimationSetting>& type)
{
    // The reactions may be left empty, as both React methods return early without one. The
    // blueprint may not, since every bucket is made from it.
    type.Define<Asset>({
        FIELD(FlyingItemsBucketBlueprint, .Required = true),
        FIELD(OriginReaction),
        FIELD(DestinationReaction),
        FIELD(FlyingBucketSetting),
        FIELD(IsCenterMagnetism),
        FIELD(JumpFluctuation),
        FIELD(SpawnRadius),
        FIELD(SpawnDuration),
        FIELD(JumpDuration),
        FIELD(StartDelay),
        FIELD(EndDelay),
        FIELD(ItemsCountPerUnit),
        FIELD(ItemsCountPerBucket),
    });
}

}
