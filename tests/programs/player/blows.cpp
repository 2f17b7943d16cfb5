#include "tests/programs/player/blows.h"

#include "battle/foundation/components/client_components.h"
#include "client/presentation/actors/actor_animation_proxy.h"
#include "engine/animation/animator.h"
#include "engine/base/numbers.h"
#include "engine/ecs/world.h"
#include "tests/programs/player/player.h"

#include <fmt/format.h>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

Animator& AnimatorOfPlayer()
{
    using Mechanic::Battle::Impl::Client::Component::TagClientSidePredicted;
    auto& entities = ECS::World::Default()->EntityManager();
    return *entities
                .Get<Mechanic::Battle::Impl::Client::ActorAnimationProxy>(
                    entities.SingletonEntity<TagClientSidePredicted>())
                .Animator;
}

// Watches the state in which a fighter's controller plays his blows.
class BlowCount
{
public:
    int Begun = 0;
    int Whole = 0;

    void Watch()
    {
        constexpr int actions = 2; // the controller's third layer
        constexpr float lastFrame = 0.9f;
        const auto state = AnimatorOfPlayer().State(actions);
        const float time = state.Is("Execute") ? state.NormalizedTime : -1;
        // it has been left, or begins anew
        if (time < _time)
            Whole += _time >= lastFrame;
        if (time >= 0 && (_time < 0 || time < _time))
            ++Begun;
        _time = time;
    }

private:
    float _time = -1; // none while he doesn't strike
};

}

Action Strike(Words& words)
{
    return [times = TruncTo<int>(words.Number("a count", 1, 100))](Player& player) {
        // always another moment between two snapshots
        constexpr double shortest = 0.3, longer = 0.013, untilHeEnds = 1;
        BlowCount blows;
        if (player.AfterFrame)
            Fail("something else is being recorded");
        player.AfterFrame = [&](double) {
            blows.Watch();
            return true;
        };
        for (int i = 0; i < times; ++i)
        {
            player.Hand.Strike(Key::Space, shortest + i * longer);
            player.Wait(untilHeEnds);
        }
        player.AfterFrame = {};
        if (blows.Begun != times || blows.Whole != times)
            Fail(fmt::format("{} blows were begun, and {} seen to their end", blows.Begun, blows.Whole));
    };
}

}
