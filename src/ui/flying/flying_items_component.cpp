/*
 * Turns a number of reward units into pooled buckets that fly from an origin to a destination.
 * FlyingItemsComponent::Animate settles which ends to use and hands over to
 * FlyingItemsAnimator::Animate, which works out the counts, prepares both ends and builds one
 * sequence. Flight supplies each bucket's part of that sequence. The ends are initialised before
 * the sequence is built, because the origin's reaction is started from inside it.
 */
#include "ui/flying/flying_items_component.h"

#include "engine/base/random.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/timing/glidex_extension.h"
#include "ui/flying/flying_items_bucket.h"

namespace Lib::Engine::UI::FlyingItems
{

using Pooling::ObjectPool;

// Start and goal are read once, when the flight is built, so an end that moves afterwards is not
// followed.
static Sequence Flight(Ref<FlyingItemsBucket> bucket, const FlyingAnimationSetting& setting, const Transform& origin,
                       const Vector3& goal)
{
    // places in the world are pixels
    const float unit = Canvas::PixelsPerUnit();
    const auto start = origin.Position();
    const float radius = setting.SpawnRadius * unit;
    // Each axis is drawn on its own, so buckets spread over a square: with a radius of 100 pixels
    // a corner lies about 141 away.
    const float x = start.x + Random::Float(-radius, radius);
    const float y = start.y + Random::Float(-radius, radius);

    // The arc bends across the longer side of the path. From (0, 0) to (100, 400) it bends along
    // X; if the origin's local x is 30, a height of 50 becomes -50 and the arc leans left, back
    // towards the parent's middle.
    const bool bendsSideways = std::abs(goal.y - start.y) > std::abs(goal.x - start.x);
    const float offCenter = bendsSideways ? origin.LocalPosition().x : origin.LocalPosition().y;
    float height = Random::Float(setting.JumpFluctuation.x, setting.JumpFluctuation.y) * unit;
    if (setting.IsCenterMagnetism && offCenter >= 0)
        height = -height;

    // A bucket from the pool may still lie where its last flight ended.
    auto& place = bucket->GetTransform();
    place.SetPosition(start);
    const auto spread =
        TweenTo(place, &Transform::Position, &Transform::SetPosition, Vector3(x, y, 0), setting.SpawnDuration);
    const auto jump = GlidexExtension::DOJump(place, goal, height, 1, setting.JumpDuration,
                                              bendsSideways ? TweenAxis::X : TweenAxis::Y);
    // Landing hangs on completion and the return to the pool on the kill, so a flight that is cut
    // short gives its node back without landing. OutCirc covers about 87% of the spread in half of
    // its time.
    return MakeSequence()
        .Append(spread.SetEase(Ease::OutCirc))
        .Append(jump.SetEase(Ease::InOutExpo))
        .OnComplete({bucket, &FlyingItemsBucket::Land})
        .OnKill([bucket] {
            if (bucket)
                ObjectPool::ReturnOrDestroy(bucket->Node());
        });
}

void FlyingItemsAnimator::Animate(int units, SceneNode& parent, const FlyingAnimationSetting& setting,
                                  FlyingOriginComponent& origin, FlyingDestinationComponent& destination,
                                  Delegate<void()> onFirstReaction)
{
    if (units < 1)
        return;
    // Fractions are dropped. A total of 0 makes no buckets, but the origin still reacts and the
    // delays still run.
    const int total = TruncTo<int>(setting.ItemsCountPerUnit.Evaluate(static_cast<float>(units)));
    // At least 1, or the loop below would not end.
    const int perBucket = std::max(TruncTo<int>(setting.ItemsCountPerBucket.Evaluate(static_cast<float>(total))), 1);

    origin.Init(setting.OriginReaction);
    destination.Init(setting.DestinationReaction, std::move(onFirstReaction));

    // The origin reacts when StartDelay has passed, which is also when every flight starts. The
    // kill re-arms the destination's first reaction for the next animation.
    const auto sequence = MakeSequence()
                              .LinkTo(parent, WhenNodeIsOff::Pause)
                              .AppendInterval(setting.StartDelay)
                              .AppendCallback({&origin, &FlyingOriginComponent::React})
                              .OnKill({&destination, &FlyingDestinationComponent::ResetFirstReaction});
    // The number of buckets rounds up, and each is filled alike: 10 items at 4 to a bucket make
    // three buckets of 4.
    for (int left = total; left > 0; left -= perBucket)
    {
        const auto bucket =
            ObjectPool::Take(setting.FlyingItemsBucketBlueprint, &parent).FindComponent<FlyingItemsBucket>();
        bucket->Init(perBucket, setting.FlyingBucketSetting.get(), destination);
        sequence.Insert(setting.StartDelay,
                        Flight(bucket, setting, origin.GetTransform(), destination.GetTransform().Position()));
    }
    // Counts from the end of the flights: delays of 0.2 and 0.1 around a spread of 0.3 and a jump
    // of 0.5 make 1.1 seconds.
    sequence.AppendInterval(setting.EndDelay);
}

void FlyingItemsComponent::Animate(int units, Ref<FlyingDestinationComponent> destination,
                                   Ref<FlyingOriginComponent> origin,
                                   std::shared_ptr<IFlyingBucketSetting> bucketSetting,
                                   Delegate<void()> onFirstReaction)
{
    if (bucketSetting)
        _animationSetting->FlyingBucketSetting = std::move(bucketSetting);
    // Each end falls back separately, so a call may name just a destination. An end that is left
    // out must be set in _animationPointsSetting, as it is dereferenced here.
    FlyingItemsAnimator::Animate(units, Node(), *_animationSetting, *(origin ? origin : _animationPointsSetting.Origin),
                                 *(destination ? destination : _animationPointsSetting.Destination),
                                 std::move(onFirstReaction));
}

void FlyingPointsSetting::Describe(TypeBuilder<FlyingPointsSetting>& type)
{
    type.Define({FIELD(Origin), FIELD(Destination)});
}

void FlyingItemsComponent::Describe(TypeBuilder<FlyingItemsComponent>& type)
{
    type.Define<SceneBehaviour>({FIELD(_animationPointsSetting), FIELD(_animationSetting, .Required = true)});
}

}
