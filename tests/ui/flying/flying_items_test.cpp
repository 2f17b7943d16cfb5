/*
 * Sends items from an origin to a destination at several frame rates and counts what arrives.
 * FlyingItemsAnimator puts buckets under the root, their particles fly, and the reaction is called
 * for each arrival. Every case runs twice in one scene, so the second run meets buckets that have
 * been used before.
 */
#include "engine/particles/particle_system.h"
#include "tests/ui/ui_test.h"
#include "ui/flying/flying_items_component.h"

namespace Lib::Engine::UI::FlyingItems
{

// Counts its calls and returns an empty sequence, so the reaction itself takes no time.
struct CountedReaction final : Asset, IFlyPointAnimation
{
    int Count = 0;

    Tween Animate(Transform&) override
    {
        ++Count;
        return MakeSequence();
    }
};

using FlyingItemsTest = UiTest;

TEST_F(FlyingItemsTest, AllArriveAtAnyFrameRateAndTheBucketsGoBack)
{
    // The buckets are the units divided by the number per bucket, rounded up, and each one is
    // filled: 10 / 4 gives 3 buckets and 12 arrivals. A bucket holds at least one item, so 3 units
    // at 0.5 give 3 buckets, not 6.
    const struct
    {
        int Units;
        float PerBucket;
        double Frame;
        int Buckets, Arrivals;
    } cases[] = {
        {10, 4, 1 / 60.0, 3, 12},  {10, 4, 0.1, 3, 12}, {2, 4, 1 / 15.0, 1, 4},
        {3, 0.5f, 1 / 15.0, 3, 3}, {0, 4, 0.1, 0, 0},
    };
    AddTypes();
    for (auto& c : cases)
    {
        auto& root = StartWith(R"("children": [
            { "name": "From", "rect": { "w": 10, "h": 10 }, "FlyingOriginComponent": {} },
            { "name": "To", "rect": { "x": 900, "w": 30, "h": 30 }, "FlyingDestinationComponent": {} }])",
                               {{"Bucket.blueprint", R"({ "rect": {}, "FlyingItemsBucket": {}, "ParticleSystem": {
                                    "playWhenEnabled": false, "life": 9, "shape": "Circle", "radius": 30 } })"}});
        InstallParticleStep();
        // The setting keeps a pointer to this counter, so the counter has to live until the last
        // frame below has run.
        CountedReaction arrivals;
        FlyingAnimationSetting setting;
        setting.FlyingItemsBucketBlueprint = &Blueprint("Bucket");
        setting.DestinationReaction = &arrivals;
        setting.SpawnDuration = setting.JumpDuration = 0.5f;
        // A single key makes the curve flat, so the value doesn't depend on where it is read.
        setting.ItemsCountPerUnit = Curve({{0, float(c.Units)}});
        setting.ItemsCountPerBucket = Curve({{0, c.PerBucket}});

        // the second time with used buckets
        for (int time = 1, firsts = 0; time <= 2; ++time)
        {
            FlyingItemsAnimator::Animate(c.Units, root, setting, Part<FlyingOriginComponent>(root, "From"),
                                         Part<FlyingDestinationComponent>(root, "To"), [&] { ++firsts; });
            // From and To are the two other children. The buckets must be there at once, before a
            // frame has run.
            EXPECT_EQ(root.ChildCount() - 2, c.Buckets);
            // Spawning and jumping take 0.5 seconds each, so 1.5 seconds leave room even for
            // coarse frames.
            for (double passed = 0; passed < 1.5; passed += c.Frame)
                RunFrame(c.Frame);
            // The counter runs on over both runs, hence the factor. The callback comes once per
            // run, however many items arrive, and not at all for zero units.
            EXPECT_EQ(arrivals.Count, time * c.Arrivals) << c.Units << " at " << c.Frame;
            EXPECT_EQ(firsts, c.Units > 0 ? time : 0);
            EXPECT_EQ(root.ChildCount(), 2);
        }
    }
}

}
