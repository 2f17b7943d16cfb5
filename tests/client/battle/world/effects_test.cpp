#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/match/spoilers/spoiler_components.h"
#include "client/presentation/effects/effect_detail.h"
#include "client/presentation/effects/vfx_scalers.h"
#include "client/presentation/spoilers/spoiler_proxies.h"
#include "config/abilities/ability_config.h"
#include "engine/render/renderer.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/client/battle/world/scripted_battle.h"

#include <cmath>

namespace Mechanic::Battle::Impl::Client
{

using namespace App::Client::Battle::Views;
using namespace Shared::Component;
using namespace Shared::Configs;
using Effect::VfxAttachPlace;
using Lib::Engine::ParticleSystem;

class BattleEffects : public ScriptedBattle
{
protected:
    static Casting::CastingComponent Cast(const std::string& ability, float timeLeft = 0)
    {
        Casting::CastingComponent cast{};
        cast._abilityId = IdOf<AbilityConfig>("Config/Abilities/" + ability);
        cast.TimeLeft = timeLeft;
        return cast;
    }

    Entity Feedback(std::uint32_t identity, const std::string& view, std::uint32_t target = 0)
    {
        const auto place = target ? VfxAttachPlace::Origin : VfxAttachPlace::None;
        return Make(Identity(identity), TransformComponent({3, 4}, 0),
                    Effect::FeedbackComponent{IdOf<FeedbackView>("Views/" + view), place, target});
    }

    // the first one whose name begins so
    static SceneNode* Below(const SceneNode& node, std::string_view name)
    {
        for (auto& child : node.Children())
            if (auto* found = child->Name().starts_with(name) ? child.get() : Below(*child, name))
                return found;
        return nullptr;
    }

    static bool IsHidden(const SceneNode& effect)
    {
        return effect.FindComponentBelow<ParticleSystem>()->Node().Layer() ==
               Lib::Engine::LayerHolder::NOT_VISIBLE_LAYER;
    }

    static constexpr Stats::SeenByHumanPlayers Unseen{};
};

TEST(EffectDetail, FollowsTierAndFrameRate)
{
    GeneralConfig config;
    config.MaxLODFPSDropRatio = 0.5f;
    config.MaxLODIncreaseByFPSDrop = 2;

    const struct
    {
        int Tier;
        float Ratio;
        int Level;
    } cases[] = {
        {0, 1, 0},    {1, 1, 4},     {2, 1, 3},    {5, 1, 0}, {4, 2, 1},
        {5, 0.8f, 0}, {5, 0.75f, 1}, {5, 0.5f, 2}, {5, 0, 2}, {2, 0, 4},
    };
    for (auto& c : cases)
        EXPECT_EQ(GetLOD(config, c.Tier, c.Ratio), c.Level) << c.Tier << " at " << c.Ratio;
}

TEST_F(BattleEffects, FinerLayersGoOffAndComeBack)
{
    Begin();
    Tick({Fighter(Me), Feedback(7, "Slam")});
    for (int level : {4, 3, 0})
    {
        Entities().Get<FeedbackView>(ViewOf(7)).ApplyLOD(level);
        EXPECT_TRUE(Below(*NodeOf(7), "Wave")->IsActive());
        EXPECT_EQ(Below(*NodeOf(7), "Puffs")->IsActive(), level <= 3);
        EXPECT_EQ(Below(*NodeOf(7), "Debris")->IsActive(), level <= 2);
    }
}

TEST_F(BattleEffects, AreFittedToTheirShapes)
{
    using Read = float (*)(ParticleSystem&);
    const Read scale = [](ParticleSystem& system) { return system.GetTransform().LocalScale().x; };
    const Read radius = [](ParticleSystem& system) { return system.Radius; };
    const Read births = [](ParticleSystem& system) { return system.Bursts[0].Count.High(); };
    const Read length = [](ParticleSystem& system) { return system.SizeMultiplier.y; };
    const Read middle = [](ParticleSystem& system) { return system.GetTransform().LocalEuler().z + system.Arc / 2; };
    const struct
    {
        const char* View;
        IVfxScalerData Size;
        const char* System;
        Read Value;
        float Expected;
    } cases[] = {
        {"Warning", CircleVfxScalerData{1, 5, 0}, "Edge", scale, 2},
        {"Warning", RectVfxScalerData{9, 9}, "Edge", scale, 1}, // of another kind
        {"Arrow", ProjectileVfxScalerData{0.9f}, "Solid", scale, 3},
        {"PathOfFire", RectVfxScalerData{1, 4}, "Strip", length, 0.5f},
        {"PathOfFire", RectVfxScalerData{1, 16}, "Flames", births, 30},
        {"PathOfFire", RectVfxScalerData{1, 8}, "Flames", births, 15},
        {"Slam", RingSegmentVfxScalerData{60, 0, 5}, "Wave", scale, 2},
        {"Slam", RingSegmentVfxScalerData{60, 0, 5}, "Puffs", radius, 4},
        {"Slam", RingSegmentVfxScalerData{30, 0, 5}, "Puffs", middle, 90},
        {"Slam", RingSegmentVfxScalerData{60, 0, 9}, "Puffs", births, 3},
    };

    Begin();
    std::uint32_t identity = 10;
    for (auto& c : cases)
    {
        const Entity data = Feedback(++identity, c.View);
        std::visit(
            [&]<class T>(T size) {
                if constexpr (!std::is_same_v<T, std::monostate>)
                    With(data, size);
            },
            c.Size);
        Tick({Fighter(Me), data});

        auto& system = *Below(*NodeOf(identity), c.System)->FindComponent<ParticleSystem>();
        EXPECT_NEAR(c.Value(system), c.Expected, 0.01f) << identity << " " << c.View;
    }

    Tick({Fighter(Me), With(Feedback(7, "Arrow"), ProjectileVfxScalerData{-1}),
          With(Feedback(8, "Arrow"), ProjectileVfxScalerData{NAN})});
    EXPECT_FALSE(NodeOf(7) || NodeOf(8));
}

TEST_F(BattleEffects, ACastingEffectLastsAsLongAsItsCast)
{
    const struct
    {
        const char* Ability;
        bool IsDown;
        const char* Shown;
    } steps[] = {
        {"FireBall", false, "CastFire"},
        {"Whirlwind", false, "CastSteel"},
        {"HuntingBow", false, "CastSteel"}, // it has none of its own
        {nullptr, false, ""},
        {"FireBall", false, "CastFire"},
        {"FireBall", true, ""},
    };

    Begin();
    for (auto& step : steps)
    {
        const Entity rival = Fighter(Rival);
        if (step.Ability)
            With(rival, Cast(step.Ability));
        if (step.IsDown)
            With(rival, Stats::TagKnockedDown{});
        Tick({Fighter(Me), rival});
        Run(3);

        std::string shown;
        for (auto& child : NodeOf(Rival)->Children())
            if (child->Name().starts_with("Cast"))
                shown += child->Name().substr(0, child->Name().find(' '));
        EXPECT_EQ(shown, step.Shown) << &step - steps;
    }
}

TEST_F(BattleEffects, AVanishedCasterTakesNobodysEffect)
{
    Begin();
    Tick({Fighter(Me), With(Actor(7), Cast("FireBall"))});
    Tick({Fighter(Me)}, {7});
    Tick({Fighter(Me), With(Fighter(Rival), Cast("FireBall"))});
    Tick({Fighter(Me), Actor(7)});
    EXPECT_TRUE(Below(*NodeOf(Rival), "CastFire"));
}

TEST_F(BattleEffects, ATimedOneEndsByItself)
{
    Begin();
    Tick({Fighter(Me), Fighter(Rival)});
    const auto vfx = IdOf<VFxForDuration>("Views/CriticalHit");
    Tick({Fighter(Me), Make(Events::Payload::VFxForDurationEvent{Rival, VfxAttachPlace::Head, vfx}),
          Make(Events::Payload::VFxForDurationEvent{99, VfxAttachPlace::Head, vfx})});
    Run(30);
    EXPECT_TRUE(Below(*NodeOf(Rival), "CriticalHit"));
    Run(15);
    EXPECT_FALSE(Below(*NodeOf(Rival), "CriticalHit"));
}

TEST_F(BattleEffects, WhomOneOfTheTeamSeesIsShown)
{
    const struct
    {
        std::int32_t RivalsTeam;
        int SeenBy;
        bool IsHidden;
    } cases[] = {
        {2, 0, false},
        {2, 5, true},
        {1, 5, false},
        {1, 6, true},
    };
    auto player = [&](std::uint32_t identity, std::int32_t team, std::int32_t flag) {
        return With(Fighter(identity), Teams::TeamId{team}, Stats::HumanPlayerId(flag), Stats::CanSeeInsideBuildings{},
                    Stats::VisibilityRadius{});
    };

    Begin();
    for (auto& c : cases)
    {
        Stats::SeenByHumanPlayers seen{};
        seen.IsSeenBy.Set(c.SeenBy, true);
        Tick({player(Me, 1, 0), player(Rival, c.RivalsTeam, 5), With(Actor(7), seen)});
        Run(3);
        EXPECT_EQ(Entities().Has<Client::Component::TagHiddenByVisibilitySystem>(ViewOf(7)), c.IsHidden) << &c - cases;
    }
}

TEST_F(BattleEffects, TheHiddenLeaveNoTraceFromTheirFirstFrame)
{
    Begin();
    Tick({Fighter(Me)});
    const auto cast = Cast("FireBall");
    Tick({With(Fighter(Me), Unseen), With(Fighter(Rival), Unseen, cast, Casting::ReferenceToSpoilerComponent{{}, 8}),
          Make(Identity(8), TransformComponent({0, 0}, 0), Casting::SpoilerComponent(cast.AbilityId(), {}))});
    EXPECT_TRUE(IsHidden(*Below(*NodeOf(Rival), "CastFire")));
    EXPECT_FALSE(NodeOf(8)->FindComponentBelow<Lib::Engine::Renderer>());

    Tick({Fighter(Me), Feedback(7, "Slam", Rival), Feedback(9, "Slam", Me)});
    SceneNode& effect = *NodeOf(7);
    EXPECT_TRUE(IsHidden(effect));
    EXPECT_FALSE(IsHidden(*NodeOf(9)));

    // it is whole for its next use
    Tick({Fighter(Me)}, {Rival});
    EXPECT_EQ(Below(effect, "Wave")->Layer(), Lib::Engine::LayerHolder::DEFAULT_LAYER);
}

TEST_F(BattleEffects, OnlyWarningsOfStrangersAreRed)
{
    Begin();
    const auto cast = Cast("FireBall");
    for (std::int32_t team : {2, 1})
    {
        Tick({With(Fighter(Me), Teams::TeamId{1}),
              With(Fighter(Rival), Teams::TeamId{team}, cast, Casting::ReferenceToSpoilerComponent{{}, 8}),
              Make(Identity(8), TransformComponent({0, 0}, 0), Casting::SpoilerComponent(cast.AbilityId(), {}))});
        auto marking = NodeOf(8)->FindComponentBelow<Lib::Engine::Renderer>();
        ASSERT_TRUE(marking);
        EXPECT_EQ(marking->OwnMaterial()->GetFloat(Lib::Engine::ShaderPropertyId("_Danger")), team == 1 ? 0 : 1);
    }
}

TEST_F(BattleEffects, AnAimShowsTheOneMarkingOfItsShape)
{
    const struct
    {
        ICastingSpoiler Shape;
        std::string Marking;
        const char* Property;
        float Expected;
    } cases[] = {
        {CastingSpoilerRingSegment{8, 2, 90}, "Sector", "_Angle", 1.5708f},
        {CastingSpoilerRingSegment{8, 2, 90}, "Sector", "_Radius_Inner", 0.25f},
        {CastingSpoilerBox{7, 3}, "Box", "_Edge_H", 0.1f},
        {CastingSpoilerCircle{2}, "Circle", "_Edge", 0.35f},
        {CastingSpoilerCircle{0}, "", nullptr, 0},
        {CastingSpoilerBox{7, 0}, "", nullptr, 0},
        {{}, "", nullptr, 0},
    };

    Begin();
    Tick({Fighter(Me)});
    auto& node = Lib::Engine::Instantiate(*Preload::Resources().FindAtPath<SceneNode>("TargetingSpoiler"));
    auto& aim = *node.FindComponent<TargetingSpoilerProxy>();
    for (auto& c : cases)
    {
        aim.CastingSpoiler = c.Shape;
        aim.Init(*Cast("HuntingBow").AbilityId().Resource(), NodeOf(Me)->GetTransform(), {1, 0});

        std::vector<Lib::Engine::Renderer*> shown;
        node.FindComponentsBelow(shown);
        ASSERT_EQ(shown.size(), c.Marking.empty() ? 0u : 1u) << &c - cases;
        for (auto* marking : shown)
        {
            EXPECT_EQ(marking->Node().Name(), c.Marking);
            EXPECT_NEAR(marking->OwnMaterial()->GetFloat(Lib::Engine::ShaderPropertyId(c.Property)), c.Expected,
                        0.001f);
            EXPECT_NEAR(marking->GetTransform().Forward().x, 1, 0.001f);
        }
    }
    Lib::Engine::Destroy(node);
}

}
