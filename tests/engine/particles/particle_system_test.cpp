/*
 * Builds particle systems from short JSON member lists, lets a chosen time pass and compares
 * counts, places, sizes, drawn pixels and reports with values worked out by hand. A test gets its
 * system from Made, or from Started when the first frame should be over, and then drives it in one
 * of two ways. RunFrame steps the whole scene, while Pass and Advance move a single system by
 * exact time steps. The results are read from the live particles, or from pixels where drawing
 * matters. The last test covers the text forms of the numbers that such members use.
 */
#include "engine/assets/value_reader.h"
#include "engine/particles/particle_placer.h"
#include "engine/particles/particle_renderer.h"
#include "engine/particles/particle_system.h"
#include "engine/particles/register_types.h"
#include "engine/scene/copying.h"
#include "engine/scene/rect_transform.h"
#include "tests/support/drawing_test.h"

#include <glm/geometric.hpp>

namespace Lib::Engine
{

namespace
{

class ParticlesTest : public DrawingTest
{
protected:
    ParticlesTest() : DrawingTest(RegisterParticleTypes) { InstallParticleStep(); }

    // It has had its first frame.
    static ParticleSystem& Started(const std::string& members)
    {
        auto& system = Made(members);
        RunFrame(0.01);
        return system;
    }

    static ParticleSystem& Made(const std::string& members)
    {
        auto& node = MakeNode("Particles");
        // The node stays off while the members are read, so the system is first enabled with its
        // values in place. Otherwise settings such as playWhenEnabled or startFull would come too
        // late.
        node.SetActive(false);
        auto& system = *node.AddComponent<ParticleSystem>();
        ValueReader reader([&](const ContentFault& fault) { ADD_FAILURE() << members << ": " << fault.Expected; });
        reader.ReadMembers(&system, TypeOf<ParticleSystem>(), ParseJson("{" + members + "}"), FilePlace("test"));
        node.SetActive(true);
        return system;
    }

    // The node moves along x meanwhile.
    static void Pass(ParticleSystem& system, float seconds, int framesPerSecond, float speed = 0)
    {
        auto& place = system.GetTransform();
        // Rounded, because a float product can land just below a whole number and truncation would
        // then drop a frame. Zero seconds runs no frame at all.
        for (int frame = 0; frame < std::lround(seconds * framesPerSecond); ++frame)
        {
            // The node moves before the system advances, so each step sees the path of its own
            // frame. A speed of 10 at 30 frames per second gives a third of a unit.
            place.SetPosition(place.Position() + Vector3(speed / framesPerSecond, 0, 0));
            system.Advance(1.f / framesPerSecond);
        }
    }
};

// The looping burst fires at 0, 0.25, 0.5 and 0.75, which makes 4 * 2 = 8 by 0.9 seconds. A rate
// of 20 per second leaves 0.05 between births, so a life of 0.52 holds the ages 0, 0.05 and so on
// up to 0.5, which are 11. With startFull that number is there from the start.
TEST_F(ParticlesTest, CountsDoNotDependOnTheFrameRate)
{
    const struct
    {
        const char* Members;
        float Seconds;
        int Alive;
    } cases[] = {
        {R"("bursts": [[0, 7]])", 0, 7},
        {R"("bursts": [[0, 7]], "life": 0.45)", 0.5, 0},
        {R"("bursts": [[0, 2], [0.5, 3], [0.6, 4]])", 0.5, 5},
        {R"("bursts": [[0, 2]], "duration": 0.25, "loop": true, "life": 9)", 0.9, 8},
        {R"("bursts": [[0, 2]], "delay": 0.35)", 0.3, 0},
        {R"("bursts": [[0, 2]], "delay": 0.35)", 0.4, 2},
        {R"("bursts": [[0, 70]], "most": 12)", 0.1, 12},
        {R"("bursts": [[0, 2]], "emission": false)", 0.1, 0},
        {R"("bursts": [[0, 2]], "playWhenEnabled": false)", 0.1, 0},
        {R"("bursts": [[0, 2]], "life": 0.3, "lifeMultiplier": 2)", 0.5, 2},
        {R"("bursts": [[0, 2]], "duration": 0.1, "life": 0.1, "held": true)", 3, 2},
        {R"("perSecond": 45, "life": 9, "duration": 0.4)", 1, 18},
        {R"("perSecond": 20, "life": 0.52, "loop": true, "duration": 0.7)", 3, 11},
        {R"("perSecond": 20, "life": 0.52, "loop": true, "startFull": true)", 0, 11},
        {R"("perUnit": 2, "life": 9)", 0.5, 10},
    };
    for (auto& c : cases)
        for (int rate : {30, 60})
        {
            // The speed of 10 matters to the perUnit case: 0.5 seconds cover 5 units, and 2 per
            // unit make 10.
            auto& system = Started(c.Members);
            Pass(system, c.Seconds, rate, 10);
            EXPECT_EQ(system.LiveCount(), c.Alive) << c.Members << " at " << rate;
        }
}

// After one second, gravity 10 and rise 2 give 2 - 10 / 2 = -3. An orbit of 90 degrees per second
// takes (2, 0) to (0, 2). The velocityMultiplier scales the start speed as well as the velocity,
// hence x = 1 * 3 and z = 2 * 3.
TEST_F(ParticlesTest, ShapesKeepTheirPlaces)
{
    const struct
    {
        const char* Members;
        Vector3 Least, Most;
    } cases[] = {
        {R"("shape": "Circle", "radius": 2, "arc": 90)", {0, 0, 0}, {2, 2, 0}},
        {R"("shape": "Circle", "radius": 2, "arc": 60, "thickness": 0)", {1, 0, 0}, {2, 1.73f, 0}},
        {R"("shape": "Edge", "radius": 3, "at": [0, 3, 1])", {0, 0, 1}, {0, 6, 1}},
        {R"("shape": "Box", "box": [2, 4, 0], "speed": 5)", {-1, -2, 5}, {1, 2, 5}},
        {R"("shape": "Edge", "speed": 1, "velocity": [0, 0, 2], "velocityMultiplier": 3)", {3, -1, 6}, {3, 1, 6}},
        {R"("gravity": 10, "rise": 2)", {0, -3, 0}, {0, -3, 0}},
        {R"("at": [2, 0, 0], "orbit": 90)", {0, 2, 0}, {0, 2, 0}},
    };
    for (auto& c : cases)
    {
        // Places are random within a shape, so it takes many particles for the extremes to come
        // within 0.1 of its true bounds. The life of 2 keeps them alive through the second that
        // passes.
        auto& system = Started(std::string(R"("most": 2000, "bursts": [[0, 2000]], "life": 2, )") + c.Members);
        Pass(system, 1, 30);
        // Starts beyond every expected place, so a system without particles fails instead of
        // passing unnoticed.
        Vector3 least(99), most(-99);
        for (auto& particle : system.Particles())
        {
            least = glm::min(least, particle.Position);
            most = glm::max(most, particle.Position);
        }
        EXPECT_LT(glm::distance(least, c.Least), 0.1) << c.Members;
        EXPECT_LT(glm::distance(most, c.Most), 0.1) << c.Members;
    }
}

TEST_F(ParticlesTest, SizesFollowAxesMultipliersLifeAndScale)
{
    auto& system = Started(R"("bursts": [[0, 1]], "size": 2, "axes": [1, 3, 1], "sizeMultiplier": [5, 1, 1],
                              "grow": "0 1@0.25 0", "facing": "Flat", "pivot": [0, -0.5])");
    system.GetTransform().SetLocalScale({1, 2, 1});
    // At 0.625 of its life the particle is halfway down from 1 at 0.25 to 0 at 1, so grow gives
    // 0.5. The width is 2 * 1 * 5 * 0.5 = 5, and the height is 2 * 3 * 0.5 = 3, doubled to 6 by
    // the node's scale. The pivot puts the lower edge on the node.
    system.Advance(0.625f);
    const auto corners = ParticlePlacer(system).Quad(system.Particles()[0]);
    EXPECT_EQ(corners[0], Vector3(-2.5, 0, 0));
    EXPECT_EQ(corners[2], Vector3(2.5, 6, 0));
}

TEST_F(ParticlesTest, ATrailIsEvenAndBeginsAnewWhenItIsReused)
{
    auto& trail = Started(R"("world": true, "perUnit": 4, "loop": true)");
    for (float start : {0.f, 100.f})
    {
        // Six frames of 2/3 unit cover 4 units, which makes 16 particles. A frame's step is no
        // multiple of the 0.25 spacing, so births must be spread along the path and not gathered
        // where frames end.
        Pass(trail, 0.2f, 30, 20);
        ASSERT_EQ(trail.LiveCount(), 16);
        for (int i = 0; i < 16; ++i)
            EXPECT_NEAR(trail.Particles()[i].Position.x, start + 0.25f * (i + 1), 0.01);

        // as a pool does it: on first, and then to its place
        trail.Node().SetActive(false);
        trail.Node().SetActive(true);
        trail.GetTransform().SetPosition({100, 0, 0});
        // The jump to x = 100 comes after enabling but before the next frame, and must not count
        // as travelled path. Otherwise the trail would fill the gap with particles.
        RunFrame(0.01);
        EXPECT_EQ(trail.LiveCount(), 0);
    }
}

// A held particle has no end of its own, so it goes as soon as emission is off. The other lives
// out its life, and the loop adds no further bursts at 0.3, 0.6 and 0.9.
TEST_F(ParticlesTest, WithoutEmissionTheHeldGoAndOthersPlayOut)
{
    auto& body = Started(R"("bursts": [[0, 1]], "held": true)");
    auto& trail = Started(R"("bursts": [[0, 1]], "loop": true, "duration": 0.3)");
    body.IsEmissionOn = trail.IsEmissionOn = false;
    RunFrame(0.01);
    EXPECT_EQ(body.LiveCount(), 0);
    Pass(trail, 0.9f, 30);
    EXPECT_EQ(trail.LiveCount(), 1);
    Pass(trail, 0.2f, 30);
    EXPECT_EQ(trail.LiveCount(), 0);
}

TEST_F(ParticlesTest, PlayAndStopReachChildrenWhenAsked)
{
    auto& parent = Started(R"("bursts": [[0, 1]])");
    auto& child = Started(R"("bursts": [[0, 2]])");
    child.Node().SetParent(&parent.Node(), false);
    auto counts = [&] {
        RunFrame(0.01);
        return std::pair(parent.LiveCount(), child.LiveCount());
    };

    // The first argument says whether children are reached, the second whether live particles are
    // removed. Here the parent alone is emptied.
    parent.Stop(false, true);
    EXPECT_EQ(counts(), std::pair(0, 2));
    parent.Play();
    EXPECT_EQ(counts(), std::pair(1, 2));
    parent.Stop();
    parent.Play();
    // A plain Stop keeps what is alive and reaches the child, so the next Play fires both bursts
    // again on top: 1 + 1 and 2 + 2. The Play before it added nothing to the child, which was
    // still playing.
    EXPECT_EQ(counts(), std::pair(2, 4));
}

TEST_F(ParticlesTest, ACopyHasThePresentSpeedAndCurves)
{
    auto& original = Made(R"("bursts": [[0, 1]], "life": "0.1 9")");
    original.SimulationSpeed = 4;
    auto& copy = Instantiate(original);
    for (int frame = 0; frame < 3; ++frame)
        RunFrame(0.01);
    // The first frame only starts the system. The other two age the particle by 0.01 * 4 each,
    // which is 0.08 and still below its life of 0.1.
    EXPECT_NEAR(copy.Particles()[0].Age, 0.08, 0.001);
    EXPECT_EQ(copy.StartLifetime.ToText(), "0.1@0 9@1");
}

TEST_F(ParticlesTest, FramesOfAnyLengthEndAtTheSamePlace)
{
    // The huge rate with a duration of 0 asks for endless births, so the work must be bounded by
    // MostParticles for the test to end.
    const auto members = R"("bursts": [[0, 1]], "life": 9, "shape": "Edge", "radius": 0, "speed": 8, "drag": 3,
                            "gravity": 2, "perSecond": 1e9, "loop": true, "duration": 0)";
    auto &once = Started(members), &often = Started(members);
    // Zero, negative and NaN steps must change nothing. The single step of 5 seconds then has to
    // match 300 small ones, despite drag and gravity.
    for (float seconds : {0.f, 5.f, -1.f, NAN})
        once.Advance(seconds);
    Pass(often, 5, 60);
    EXPECT_EQ(once.LiveCount(), once.MostParticles);
    EXPECT_LT(glm::distance(once.Particles()[0].Position, often.Particles()[0].Position), 0.01);
}

TEST_F(ParticlesTest, ThoseThatEnterTheTriggerAreReportedOnce)
{
    // At 1000 units per second a particle covers 20 units per frame and stays in the goal, which
    // is 100 wide, for several frames. It still counts only on entering, so each burst gives one
    // report.
    auto& system = Started(R"("bursts": [[0, 2], [0.1, 1]], "shape": "Edge", "speed": 1000)");
    system.Trigger = MakeNode("Goal").AddComponent<RectTransform>();
    system.Trigger->SetPosition({300, 0, 0});
    system.Trigger->SetSizeDelta({100, 100});
    std::vector<int> reports;
    system.Entered.Add([&](int count) { reports.push_back(count); });
    for (int frame = 0; frame < 30; ++frame)
        RunFrame(0.02);
    EXPECT_EQ(reports, std::vector({2, 1}));
}

TEST_F(ParticlesTest, AreDrawnWhereTheyAreAndTheNearerOnTop)
{
    auto drawn = [&](const char* members) -> ParticleSystem& {
        auto& system = Made(members);
        auto& material = Plain(Color::White());
        // Without depth writes the order of drawing decides what is on top. Green is made first,
        // so it's the nearer value that must keep red from covering it.
        material.SetQueue(3000);
        material.SetInt(ShaderPropertyId("_ZWrite"), 0);
        system.Node().AddComponent<ParticleRenderer>()->SetSharedMaterial(&material);
        return system;
    };
    drawn(R"("bursts": [[0, 1]], "size": 0.5, "color": "#00ff00", "nearer": 1)");
    drawn(R"("bursts": [[0, 1]], "color": "#ff0000")");
    auto& dust = drawn(R"("world": true, "size": 0.2, "color": "#0000ff")");
    dust.GetTransform().SetPosition({50, 0, 0});
    dust.Emit({-0.75f, 0.75f, 0}, 0);

    // One unit is 32 pixels around (32, 32). Green reaches 8 pixels from the centre and red 16, so
    // x = 44 is red and x = 52 is black. The dust at (-0.75, 0.75) lands on (8, 56), although its
    // node is far outside the view.
    EXPECT_EQ(ColorAt(32, 32), "green");
    EXPECT_EQ(ColorAt(44, 32), "red");
    EXPECT_EQ(ColorAt(52, 32), "black");
    EXPECT_EQ(ColorAt(8, 56), "blue");
}

// A camera that stands draws anew only where something moves, and these are far from their node.
TEST_F(ParticlesTest, LeaveNothingBehindOnWhatIsStill)
{
    AddQuad(Plain(Blue), 5).IsStill = true;
    auto& dust = Made(R"("world": true, "size": 0.2, "life": 0.5)");
    dust.Node().AddComponent<ParticleRenderer>()->SetSharedMaterial(&Plain(Color::White()));
    dust.GetTransform().SetPosition({50, 0, 0});
    dust.Emit({-0.75f, 0.75f, 0}, 0);
    EXPECT_EQ(ColorAt(8, 56), "white");

    // One second outlasts the life of 0.5. The still quad must be drawn again where the particle
    // was, or white would remain.
    dust.Advance(1);
    EXPECT_EQ(ColorAt(8, 56), "blue");
}

TEST(ParticleNumber, ReadsItsFormsAndRefusesOthers)
{
    using enum ParticleNumberMode;
    const struct
    {
        const char* Text;
        // Empty where the text must be refused.
        std::optional<ParticleNumberMode> Mode;
        // The default equals what the number holds before reading, so a refused text must leave it
        // untouched.
        float Value = 7; // at 0.75 of the time, with a luck of 0.5
    } cases[] = {
        {"2", Constant, 2},
        {"-1.5..3.5", TwoConstants, 1},
        {"0 4 2", Curve, 3},
        {"0 4@0.1 8@0.2", Curve, 8},
        {"0 4 .. 5", TwoCurves, 4},
        {"", {}},
        {"1..", {}},
        {"1 two", {}},
        {"0@0.5 1@0.2", {}},
        {"Infinity", {}},
    };
    // "0 4 2" spreads its keys evenly over 0, 0.5 and 1, which gives 3 at 0.75. "0 4 .. 5" lies
    // halfway between 3 and 5. Past its last key a curve keeps that value, and key times may not
    // run backwards.
    for (auto& c : cases)
    {
        ParticleNumber number = 7;
        EXPECT_EQ(number.FromText(c.Text), c.Mode.has_value()) << c.Text;
        // Writes the number out and reads it back before the checks, so they also prove that
        // ToText loses neither mode nor value.
        ASSERT_TRUE(number.FromText(number.ToText())) << c.Text;
        EXPECT_EQ(number.Mode(), c.Mode.value_or(Constant)) << c.Text;
        EXPECT_FLOAT_EQ(number.At(0.75f, 0.5f), c.Value) << c.Text;
    }
}

}

}
