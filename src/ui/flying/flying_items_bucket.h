#pragma once

#include "engine_support/pooling/poolable_object.h"
#include "ui/flying/flying_points.h"

namespace Lib::Engine::UI::FlyingItems
{

// Carries a few items, which are the particles of its node's first burst, and tells the destination of each arrival.
class FlyingItemsBucket final : public SceneBehaviour, public Pooling::IStateReset
{
public:
    void Init(int count, const IFlyingBucketSetting* setting, FlyingDestinationComponent& destination);

    // The flight is over: items that no frame has seen inside the destination arrive now.
    void Land();

    void ResetState() override { _playState = PlayStateEnum::Idle; }

    static void Describe(TypeBuilder<FlyingItemsBucket>& type);

private:
    enum class PlayStateEnum
    {
        Idle,
        Pending,
        BeforeFirstTrigger,
        AfterFirstTrigger
    };

    void OnCreated() override;
    void OnEnabled() override;

    ParticleSystem& Particles() const;
    Fiber PlayAtEndOfFrame();
    void Arrive(int count);

    Ref<FlyingDestinationComponent> _destination;
    PlayStateEnum _playState = PlayStateEnum::Idle;
    int _inFlight = 0;
};

}
