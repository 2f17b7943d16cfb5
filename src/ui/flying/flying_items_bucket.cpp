#include "ui/flying/flying_items_bucket.h"

#include "engine/describe/type_builder.h"
#include "engine/particles/particle_system.h"

namespace Lib::Engine::UI::FlyingItems
{

ParticleSystem& FlyingItemsBucket::Particles() const { return *Node().FindComponent<ParticleSystem>(); }

void FlyingItemsBucket::OnCreated() { Particles().Entered.Add({this, &FlyingItemsBucket::Arrive}); }

void FlyingItemsBucket::Init(int count, const IFlyingBucketSetting* setting, FlyingDestinationComponent& destination)
{
    Node().SetAsLastSibling();
    _destination = &destination;
    _inFlight = count;

    auto& particles = Particles();
    particles.Stop(true, true);
    if (particles.Bursts.empty())
        particles.Bursts.emplace_back();
    particles.Bursts.front().Count = static_cast<float>(count);
    particles.Trigger = &RectOf(destination);
    if (setting)
        setting->Init(particles);

    _playState = PlayStateEnum::Pending;
    if (CanRunFibers())
        StartFiber(*this, PlayAtEndOfFrame());
}

// by then it stands at the origin
Fiber FlyingItemsBucket::PlayAtEndOfFrame()
{
    co_await EndOfFrame();
    if (_playState != PlayStateEnum::Pending)
        co_return;
    Particles().Play();
    _playState = PlayStateEnum::BeforeFirstTrigger;
}

// Going off has cleared its particles.
void FlyingItemsBucket::OnEnabled()
{
    if (_playState == PlayStateEnum::BeforeFirstTrigger && !Particles().IsPlaying())
        Particles().Play();
    if (_playState == PlayStateEnum::Pending)
        StartFiber(*this, PlayAtEndOfFrame());
}

void FlyingItemsBucket::Land()
{
    Particles().Stop(true, true);
    Arrive(_inFlight);
}

void FlyingItemsBucket::Arrive(int count)
{
    _playState = PlayStateEnum::AfterFirstTrigger;
    _inFlight -= count;

    // a reaction may end the bucket
    for (const auto destination = _destination; destination && count > 0; --count)
        destination->React();
}

void FlyingItemsBucket::Describe(TypeBuilder<FlyingItemsBucket>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<RectTransform, ParticleSystem>();
}

}
