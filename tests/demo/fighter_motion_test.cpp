#include "engine/animation/animator.h"
#include "engine/assets/catalogue.h"
#include "engine/base/text.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"
#include "tests/support/game_content_test.h"

#include <glm/geometric.hpp>

using namespace Lib::Engine;

namespace
{

constexpr float frameSeconds = 1 / 30.f;

class FighterMotion : public GameContentTest
{
protected:
    ~FighterMotion() override { DestroyAllScenes(); }

    static Animator& NewFighter()
    {
        auto load = Catalogue::Load<SceneNode>("Wear/Fighter");
        load.WaitForCompletion();
        auto& animator = *Instantiate(*load.Result()).FindComponent<Animator>();
        animator.Culling = AnimatorCulling::Never; // no camera looks at him here
        return animator;
    }

    // "Action=252" sets a parameter, a number lets so many frames pass.
    static void Drive(Animator& fighter, std::string_view script)
    {
        for (auto word : Split(script, ' '))
            if (const auto sign = word.find('='); sign != word.npos)
                fighter.SetFloat(AnimatorHash(word.substr(0, sign)), *TryParseFloat<float>(word.substr(sign + 1)));
            else if (word == "rebind")
                fighter.Rebind();
            else if (word == "unseen")
                fighter.Culling = AnimatorCulling::Completely;
            else
                for (int frame = *TryParseInt<int>(word); frame > 0; --frame)
                    fighter.Advance(frameSeconds);
    }

    // of all layers with states of their own, unless they rest
    static std::string StatesOf(Animator& fighter)
    {
        std::string names;
        auto& layers = fighter.Controller()->Layers;
        for (int layer = 0; layer < std::ssize(layers); ++layer)
            for (auto& state : std::span(layers[layer].States).subspan(1))
                if (layers[layer].Follows < 0 && fighter.State(layer).Is(state.Name))
                    names += (names.empty() ? "" : " ") + state.Name;
        return names;
    }

    static Vector3 PlaceAfter(std::string_view script, const char* bone)
    {
        auto& fighter = NewFighter();
        Drive(fighter, script);
        return FindBone(fighter.Node(), bone)->GetTransform().Position();
    }
};

}

TEST_F(FighterMotion, ParametersLeadToStates)
{
    // the great sword's attack lasts 18 frames
    const struct
    {
        const char *Script, *States;
    } cases[] = {
        {"Action=252 1 Action=0 15", "Execute"},
        {"Action=252 1 Action=0 20", ""},
        {"Action=252 21", ""},
        {"Action=252 1 Action=0 10 Action=252 1 Action=0 15", "Execute"},
        {"Action=152 200", "WindUp"},
        {"Action=152 20 Action=0 1", ""},
        {"Action=152 20 Action=252 1", "Execute"},
        {"Action=252 3 Action=107 1", "WindUp"},
        {"Action=209 1 Action=300 99", "Concentrate"},
        {"Action=217 1 Action=0 5", "Execute Tumble"},
        {"Action=204 9 Action=152 1", "WindUp"},
        {"Action=21 1 Action=0 50", "MeleeGreeting"},
        {"Action=21 1 Action=0 70", ""},
        {"Action=252 2 Hit=1 1", "Execute Flinch"},
        {"Action=204 2 IsDead=1 1", "Fall"},
        {"IsDead=1 40 Action=252 Hit=1 Winner=1 IsAppears=1 2", "Lie"},
        {"IsDead=1 40 Hit=1 1 IsDead=0 2", "GetUp"},
        {"IsAppears=1 2 IsAppears=0 5", "Appear"},
        {"Winner=1 99", "Win"},
        {"IsDead=1 40 rebind 1", ""},
        {"unseen IsDead=1 40", "Lie"},
    };
    for (auto& c : cases)
    {
        auto& fighter = NewFighter();
        Drive(fighter, c.Script);
        EXPECT_EQ(StatesOf(fighter), c.States) << c.Script;
    }
}

TEST_F(FighterMotion, ActionsMoveWhatTheyShould)
{
    const struct
    {
        const char *Bone, *One, *Other;
        bool AreAlike;
    } cases[] = {
        {"Bone_R_Hand", "Action=252 1 Action=0 5", "Action=252 6", true},
        {"Bone_R_Hand", "Action=252 6", "Action=207 6", false},
        {"Bone_L_Hand", "Action=243 6", "Action=200 6", true},
        {"Bone_L_Foot", "Action=252 6", "6", false},
        {"Bone_L_Foot", "VelocityZ=5 30 Action=252 1 Action=0 5", "VelocityZ=5 36", true},
        {"Bone_R_Hand", "VelocityZ=5 30 Action=252 1 Action=0 5", "VelocityZ=5 36", false},
        {"Bone_L_Foot", "VelocityZ=5 30 Action=217 1 Action=0 5", "VelocityZ=5 36", false},
        {"Bone_L_Foot", "VelocityZ=5 30 IsDead=1 20", "IsDead=1 20", true},
        {"Bone_Head", "unseen IsDead=1 40", "0", true},
    };
    for (auto& c : cases)
    {
        const float distance = glm::distance(PlaceAfter(c.One, c.Bone), PlaceAfter(c.Other, c.Bone));
        EXPECT_TRUE(c.AreAlike ? distance < 0.001f : distance > 0.1f) << c.Bone << ", " << c.One << ": " << distance;
    }
}

TEST_F(FighterMotion, ThePlantedFootDoesNotSlide)
{
    for (Vector3 velocity : {Vector3(0, 0, 5), {0, 0, -5}, {5, 0, 0}, {-5, 0, 0}, {3.5f, 0, 3.5f}, {0, 0, 7}})
    {
        auto& fighter = NewFighter();
        fighter.SetFloat(AnimatorHash("VelocityX"), velocity.x);
        fighter.SetFloat(AnimatorHash("VelocityZ"), velocity.z);
        fighter.Advance(1);
        fighter.Play(AnimatorHash("Stand"));
        fighter.Advance(0);

        auto &place = fighter.GetTransform(), &foot = FindBone(fighter.Node(), "Bone_L_Foot")->GetTransform();
        const Vector3 planted = foot.Position();
        float slide = 0;
        while (fighter.State().NormalizedTime < 0.2f)
        {
            place.SetPosition(place.Position() + velocity * 0.005f);
            fighter.Advance(0.005f);
            slide = std::max(slide, glm::distance(foot.Position(), planted));
        }

        // between two directions the joints' angles blend, which the feet follow only roughly
        EXPECT_LT(slide, velocity.x * velocity.z == 0 ? 0.08f : 0.16f) << velocity.x << ", " << velocity.z;
    }
}
