#include "battle/abilities/nodes/views/vfx_node.h"

#include "battle/abilities/effects/combat_rules.h"
#include "battle/abilities/nodes/views/vfx_rope_node.h"
#include "battle/actors/monster_config.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using namespace Component;
using namespace Component::Effect;
using namespace Component::ScalerData;
using Events::Payload::VFxForDurationEvent;
using Lib::Engine::Format;

namespace
{

std::map<std::string, std::string> FilesWith(const std::string& node, const std::string& edges)
{
    return {{"Flame.blueprint", R"({ "components": [ { "$type": "FeedbackView", "FadeOutTime": 3 } ] })"},
            {"Smoke.blueprint", R"({ "components": [
                { "$type": "FeedbackView", "FadeOutTime": 3, "DestroyAfterFadeout": true } ] })"},
            {"Spark.blueprint", R"({ "components": [ { "$type": "VFxForDuration" } ] })"},
            {"Graph.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
                "caster": { "$type": "CasterNode" }, "aim": { "$type": "AimNode" },
                "circle": { "$type": "CircleShapeNode", "Shape": { "CircleRadius": 4 } },
                "rect": { "$type": "RectShapeNode", "Shape": { "Width": 5, "Height": 6 } },
                "hit": { "$type": "RepeaterNode", "RepeaterPart": { "FireRate": 0.01, "Count": 1 } },
                "vfx": { "$type": )" +
                                node + R"( } }, "Edges": [ )" + edges + " ] }"}};
}

// Says what clients learn of an effect whose aim is somebody else.
class VfxBattle : public EffectBattle
{
public:
    void Run()
    {
        Start(*Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph"), Aim);
        for (int tick = 0; tick < 3; ++tick)
            Tick();
    }

    std::string NameOf(std::uint32_t identity)
    {
        return identity == IdentityOf(Caster) ? "caster"
               : identity == IdentityOf(Aim)  ? "aim"
               : identity == 0                ? "nobody"
                                              : "somebody";
    }
    std::uint32_t IdentityOf(Entity entity) { return Entities.Get<Identity>(entity).Value; }

    std::string Shown()
    {
        std::string text;
        ECS::Query effects = Entities.MakeQuery().All<Identity, FeedbackComponent>();
        effects.ForEach([&](Entity entity, FeedbackComponent& shown) {
            text += Format("{0} at {1} of {2}", shown.Value.Resource()->Name(), int(shown.VfxAttachPlace),
                           NameOf(shown.TargetIdentity));
            if (Entities.Has<TagFeedbackLooping>(entity))
                text += ", loops";
            if (auto* fades = Entities.Find<DestroyAfterFadeOut>(entity); fades && fades->FadeOutTime > 0)
                text += Format(", fades in {0}", fades->FadeOutTime);
            if (auto* circle = Entities.Find<CircleVfxScalerData>(entity))
                text += Format(", circle of {0}", circle->EndRadius);
            if (auto* rect = Entities.Find<RectVfxScalerData>(entity))
                text += Format(", {0} x {1}", rect->Width, rect->Height);
            if (auto* visibleBy = Entities.Find<Snapshot::VisibleByComponent>(entity))
                text += Format(", only for {0}", NameOf(IdentityOf(visibleBy->Value)));
            if (auto* enemiesOf = Entities.Find<Snapshot::VisibleToEnemiesOf>(entity))
                text += Format(", for enemies of {0}", NameOf(IdentityOf(enemiesOf->Value)));
            if (auto* rope = Entities.Find<VfxRopeComponent>(entity))
                text += Format(", from {0} to {1}", NameOf(rope->OwnerIdentity), NameOf(rope->TargetIdentity));
        });
        return text;
    }

    ECS::EntityManager& Entities = World.EntityManager();
    Entity Aim = CreateActor();
};

}

TEST(VfxNodes, ShowWhatTheirSettingsSay)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    struct
    {
        std::string Node, Edges, Shown;
    } cases[] = {
        {R"("VfxNode", "Vfx": { "VfxPreset": "Preloaded/Flame", "VfxAttachPlace": "Head" })",
         R"("caster.CasterCharacter -> vfx.ParentTransform")", "Flame at 20 of caster"},
        {R"("VfxNode", "Vfx": { "VfxPreset": "Preloaded/Flame", "IsForEnemies": true })",
         R"("circle.ScalerData -> vfx.ScaleWithShape")", "Flame at 0 of nobody, circle of 4, for enemies of caster"},
        // the place counts on actors only
        {R"("VfxNode", "Vfx": { "VfxPreset": "Preloaded/Smoke", "VfxAttachPlace": "Head", "IsLooping": true })",
         R"("aim.AimCharacter -> vfx.AlwaysVisibleBy")", "Smoke at 0 of nobody, loops, fades in 3"},
        {R"("VfxNode", "Transform": { "FollowParent": "Nothing" },
            "Vfx": { "VfxPreset": "Preloaded/Flame", "VfxAttachPlace": "Head" })",
         R"("caster.CasterCharacter -> vfx.ParentTransform", "circle.ScalerData -> vfx.ScaleWithShape")",
         "Flame at 0 of nobody, circle of 4"},
        {R"("VfxNode", "Vfx": { "VfxPreset": "Preloaded/Flame" })",
         R"("rect.ScalerData -> vfx.ScaleWithShape", "start.OnStart -> vfx.Hide")", "Flame at 0 of nobody, 5 x 6"},
        {R"("VfxNode", "Vfx": { "VfxPreset": "Preloaded/Flame" })",
         R"("aim.AimCharacter -> vfx.AlwaysVisibleBy", "start.OnStart -> vfx.Hide")",
         "Flame at 0 of nobody, only for aim"},
        {R"("VfxRopeNode", "Vfx": { "Vfx": "Preloaded/Flame", "VfxAttachPlace": "Head" })",
         R"("caster.CasterCharacter -> vfx.Owner", "aim.AimCharacter -> vfx.Target")",
         "Flame at 0 of nobody, from caster to aim"},
        // a hit ties it to somebody else
        {R"("VfxRopeNode", "Vfx": { "Vfx": "Preloaded/Flame" })",
         R"("aim.AimCharacter -> vfx.Owner", "start.OnStart -> hit.Start", "caster.CasterCharacter -> hit.Target",
            "hit.OnFire -> vfx.ConnectToTarget")",
         "Flame at 0 of nobody, from aim to caster"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Node + c.Edges);
        Preload preload(FilesWith(c.Node, R"("start.OnStart -> vfx.Start", )" + c.Edges));
        RecordedLog log;
        VfxBattle battle;
        battle.Run();
        EXPECT_EQ(battle.Shown(), c.Shown);
        EXPECT_EQ(log.Lines(), std::vector<std::string>());
    }
}

TEST(VfxNodes, PlayTimedEffectsOnActors)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    Preload preload(FilesWith(R"("VfxForDurationNode", "VfxForDuration": "Preloaded/Spark", "VfxAttachPlace": "Head")",
                              R"("start.OnStart -> vfx.Spawn", "aim.AimCharacter -> vfx.Target")"));
    for (bool isGone : {false, true})
    {
        RecordedLog log;
        VfxBattle battle;
        if (isGone)
            battle.Entities.Remove<Space::TransformComponent>(battle.Aim);
        battle.Start(*Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph"), battle.Aim);
        battle.Tick();
        ECS::Query events = battle.Entities.MakeQuery().All<VFxForDurationEvent>().IncludeDisabled();
        EXPECT_EQ(events.Count(), isGone ? 0 : 1);
        events.ForEach([&](VFxForDurationEvent& event) {
            EXPECT_EQ(event.ActorIdentity, battle.IdentityOf(battle.Aim));
            EXPECT_EQ(event.VfxAttachPlace, VfxAttachPlace::Head);
            EXPECT_EQ(event.VFx.Resource()->Name(), "Spark");
        });
        EXPECT_EQ(log.Lines(), std::vector<std::string>());
    }
}

TEST(VfxNodes, CriticalHitsShowByTheFamilyOfTheirVictim)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    const struct
    {
        const char *Default, *Victim, *Shown;
    } cases[] = {
        {"Spark", "", "Spark"}, {"Spark", "Wolf", "Spark"}, {"Spark", "Boar", "Bristles"},
        {"", "Wolf", ""},       {"", "Boar", "Bristles"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(Format("{0} on {1}", c.Default, c.Victim));
        auto path = [](std::string name) { return name.empty() ? "null" : "\"Preloaded/" + name + "\""; };
        Preload preload({
            {"Spark.blueprint", R"({ "components": [ { "$type": "VFxForDuration" } ] })"},
            {"Bristles.blueprint", R"({ "components": [ { "$type": "VFxForDuration" } ] })"},
            {"Wolf.asset", R"({ "$type": "MonsterConfig" })"},
            {"Boar.asset", R"({ "$type": "MonsterConfig", "MonsterFamily": "Boars" })"},
            {"Graph.asset", R"({ "$type": "EffectConfig", "CritVfxAttachPlace": "Head", "DefaultCritVfx": )" +
                                path(c.Default) + R"(, "CritVfxOverrides": { "Boars": "Preloaded/Bristles" } })"},
        });
        VfxBattle battle;
        if (auto* actor = Preload::Resources().FindAtPath<Configs::Actor::ActorConfig>(c.Victim))
            battle.Entities.Add(battle.Aim,
                                Actor::ActorIdComponent{ResourceId<Configs::Actor::ActorConfig>::GetId(actor)});
        auto* graph = Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph");
        EmitCritVFx(EffectComponent({.EffectConfig = ResourceId<Configs::EffectConfig>::GetId(graph)}), battle.Entities,
                    battle.Aim);

        std::string shown;
        ECS::Query events = battle.Entities.MakeQuery().All<VFxForDurationEvent>().IncludeDisabled();
        events.ForEach([&](VFxForDurationEvent& event) {
            shown += event.VFx.Resource()->Name();
            EXPECT_EQ(event.VfxAttachPlace, VfxAttachPlace::Head);
        });
        EXPECT_EQ(shown, c.Shown);
    }
}

}
