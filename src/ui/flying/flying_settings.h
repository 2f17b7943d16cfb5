#pragma once

#include "engine/assets/asset.h"
#include "engine/base/curve.h"
#include "engine/render/sprite.h"
#include "engine/tween/tween.h"

#include <memory>

namespace Lib::Engine
{

class ParticleSystem;

}

namespace Lib::Engine::UI::FlyingItems
{

// What an end of the flight does when items leave or arrive.
class IFlyPointAnimation
{
public:
    virtual ~IFlyPointAnimation() = default;

    virtual Tween Animate(Transform& transform) = 0;

    static void Describe(TypeBuilder<IFlyPointAnimation>& type);
};

// One swing of the scale, which begins and ends at 1.
class PulsatingPointAnimationSetting final : public Asset, public IFlyPointAnimation
{
public:
    float MaxScale = 0; // what is added at the most
    float Duration = 0;

    Tween Animate(Transform& transform) override;

    static void Describe(TypeBuilder<PulsatingPointAnimationSetting>& type);
};

// The same for what is hit again and again: it swings out faster, from whatever scale it finds.
class ParticlePulsatingPointAnimationSetting final : public Asset, public IFlyPointAnimation
{
public:
    float MaxScale = 0;
    float Duration = 0;

    Tween Animate(Transform& transform) override;

    static void Describe(TypeBuilder<ParticlePulsatingPointAnimationSetting>& type);
};

// How the items look.
class IFlyingBucketSetting
{
public:
    virtual ~IFlyingBucketSetting() = default;

    virtual Ref<Sprite> GetSprite() const = 0;
    virtual void SetSprite(Ref<Sprite> sprite) = 0;
    virtual void Init(ParticleSystem& particles) const = 0;

    static void Describe(TypeBuilder<IFlyingBucketSetting>& type);
};

class FlyingBucketSetting final : public IFlyingBucketSetting
{
public:
    FlyingBucketSetting() = default;
    explicit FlyingBucketSetting(Ref<Sprite> sprite) : _sprite(sprite) {}

    Ref<Sprite> GetSprite() const override { return _sprite; }
    void SetSprite(Ref<Sprite> sprite) override { _sprite = sprite; }
    void Init(ParticleSystem& particles) const override;

    static void Describe(TypeBuilder<FlyingBucketSetting>& type);

private:
    Ref<Sprite> _sprite;
};

// Items travel in buckets, which first spread around the origin and then jump to the destination. Lengths are units,
// times are seconds.
class FlyingAnimationSetting final : public Asset
{
public:
    Ref<SceneNode> FlyingItemsBucketBlueprint;
    Ref<IFlyPointAnimation> OriginReaction;      // when the items start
    Ref<IFlyPointAnimation> DestinationReaction; // at every arrival
    std::shared_ptr<IFlyingBucketSetting> FlyingBucketSetting;
    bool IsCenterMagnetism = true; // arcs bend towards the middle of the origin's parent
    Vector2 JumpFluctuation{0, 0}; // the least and the greatest height of an arc
    float SpawnRadius = 0;
    float SpawnDuration = 0;
    float JumpDuration = 0;
    float StartDelay = 0;
    float EndDelay = 0;
    Curve ItemsCountPerUnit;   // items for so many units of a reward
    Curve ItemsCountPerBucket; // items in a bucket for so many items

    static void Describe(TypeBuilder<FlyingAnimationSetting>& type);
};

}
