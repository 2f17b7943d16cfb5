#include "client/presentation/actors/animation_listeners.h"
#include "client/presentation/actors/control_material_proxy.h"
#include "engine/particles/particle_renderer.h"
#include "engine/particles/particle_system.h"
#include "engine_support/scene/layer_holder.h"
#include "engine_support/scene/scene_node_extension.h"
#include "tests/client/presentation/actors/actor_test.h"

#include <set>
#include <sstream>

namespace Mechanic::Battle::Impl::Client
{

using Lib::Engine::LayerHolder;
using Lib::Engine::Renderer;

namespace
{

class Looks : public ActorTest
{
protected:
    void TakeActor(const std::string& address)
    {
        actor = &Take(_address = address);
        looks = actor->FindComponent<ControlMaterialProxy>();
        mannequin = actor->FindComponentBelow<Mannequin>();
    }

    void PutOn(const std::vector<AttachmentRequest>& requests)
    {
        for (auto& request : requests)
            mannequin->EnqueueAttachmentRequest(request);
        Settle(*mannequin);
    }

    // A word switches an effect on, or with "-" off; a number lets seconds pass.
    void Do(const std::string& steps)
    {
        std::istringstream words(steps);
        for (std::string word; words >> word;)
            if (std::isdigit(word[0]))
                Pass(std::stod(word));
            else
                Do(word.substr(word[0] == '-'), word[0] != '-');
    }

    // The shaders of his body, "hidden" for what no camera draws, then the effects in the scene. One word when all
    // parts agree.
    std::string Seen() const
    {
        std::set<std::string> shaders, effects;
        for (auto* renderer : Lib::Engine::FindAllComponents<Renderer>(false))
        {
            const bool isHidden = renderer->Node().Layer() == LayerHolder::NOT_VISIBLE_LAYER;
            const auto& shader = renderer->MaterialInUse(0)->GetShader()->Name();
            if (shader.ends_with("Marking")) // the ring that he stands in
                continue;
            if (!Lib::Engine::PartOf<Lib::Engine::ParticleRenderer>(*renderer))
                shaders.insert(isHidden ? "hidden" : shader.substr(shader.rfind('/') + 1));
            else if (!isHidden && renderer->Name() != "FootDust")
                effects.insert("+" + ShortName(*renderer->Node().Parent()));
        }
        std::string text;
        for (auto* words : {&shaders, &effects})
            for (auto& word : *words)
                text += (text.empty() ? "" : " ") + word;
        return text;
    }

    Ref<SceneNode> actor;
    Ref<ControlMaterialProxy> looks;
    Ref<Mannequin> mannequin;

private:
    void Do(const std::string& step, bool on)
    {
        if (step == "hit")
            looks->SetHitEffect();
        else if (step == "dead")
            looks->SetDeadEffect(on);
        else if (step == "appear")
            looks->SetAppearEffect(on);
        else if (step == "invisible")
            looks->SetInvisibility(on);
        else if (step == "astral" || step == "astralSelf" || step == "astralFriend")
            looks->SetAstralWorldEffect(on, step == "astralSelf", step != "astral");
        else if (step == "exit")
            looks->ShowExitAstralWorldEffect();
        else if (step == "glow")
            on ? looks->SetCustomShader(&Load<Lib::Engine::Shader>("Shaders/Looks/Glow")) : looks->RemoveCustomShader();
        else if (step == "hide")
            looks->SetVisible(!on);
        else if (step == "dress")
            PutOn({Body("LeatherJerkin"), Head("StuddedCap", true), Legs("LeatherBoots"), Weapon("ShortSword")});
        else if (step == "collar")
            PutOn({Head("LeatherCap", !on)});
        else if (step == "return")
            ObjectPool::ReturnOrDestroy(*actor), TakeActor(_address);
        else
            FAIL() << step;
    }

    std::string _address;
};

}

TEST_F(Looks, OneEffectAtATimeOnAllThatHeWears)
{
    const std::string fighter = "Preloaded/Actors/PlayerMale", boar = "Battle/Monsters/Boar";
    const struct
    {
        std::string Actor;
        const char* Steps;
        const char* Seen;
    } cases[] = {
        {boar, "hit 0.05", "Hit"},
        {boar, "hit 0.12", "Actor"},
        {boar, "hit 0.08 hit 0.08", "Hit"},
        {boar, "invisible hit 0.12", "Actor"},
        {boar, "hit glow 0.12", "Glow"},
        {boar, "astral -invisible -glow -dead -appear", "AstralFoe"},
        {boar, "astralSelf", "AstralSelf"},
        {boar, "astralFriend -astral exit 1", "Actor +LeaveAstral"},
        {boar, "exit 4 exit", "Actor"},
        {boar, "appear 0.3", "Appear +Appear"},
        {boar, "appear 0.6 -appear 0.2", "Actor +AppearEnd"},
        {boar, "appear hit 0.2 -appear", "Actor"},
        {boar, "dead 3 dead", "Death +Death"},
        {boar, "dead 1 -dead", "Actor"},
        {boar, "hide exit dead", "hidden"},
        {boar, "hide exit dead 1 return", "Actor"},
        {boar, "hide dead return dead", "Death +Death"},
        {fighter, "invisible dress", "Invisible"},
        {fighter, "dress astral collar", "AstralFoe"},
        {fighter, "dress hide collar", "hidden"},
        {fighter, "hide dress collar -hide", "Actor"},
        {fighter, "dress collar hide astral -collar -hide -astral collar", "Actor"},
        {fighter, "dress collar hide dead 1 return dress collar", "Actor"},
    };
    for (auto& c : cases)
    {
        TakeActor(c.Actor);
        Do(c.Steps);
        EXPECT_EQ(Seen(), c.Seen) << c.Steps;
        Destroy(*actor);
        Pass(FrameTime);
    }
}

TEST_F(Looks, ADeathDissolvesOneBoarOnce)
{
    auto& other = Take("Battle/Monsters/Boar");
    TakeActor("Battle/Monsters/Boar");
    auto left = [](SceneNode& boar) {
        return boar.FindComponent<Renderer>()->MaterialInUse(0)->GetFloat(Lib::Engine::ShaderPropertyId("_Death_Anim"));
    };
    Do("dead 1 dead");
    EXPECT_NEAR(left(*actor), 0.6f, 0.02f);
    Do("5 dead");
    EXPECT_LT(left(*actor), 0.02f);
    EXPECT_EQ(actor->FindComponent<Renderer>()->BlobRadius, 0);
    EXPECT_EQ(left(other), 1);
    EXPECT_EQ(Seen(), "Actor Death +Death");
    Do("return");
    EXPECT_EQ(actor->FindComponent<Renderer>()->BlobRadius, other.FindComponent<Renderer>()->BlobRadius);
}

TEST_F(Looks, EachStepRaisesOnePuffUnlessHeIsHidden)
{
    TakeActor("Preloaded/Actors/PlayerMale");
    auto& feet = *mannequin->Node().FindComponent<App::Client::Battle::Views::Actors::FootAnimationEventListener>();
    auto& dust = *actor->FindComponentBelow<Lib::Engine::ParticleSystem>();
    Pass(FrameTime);
    auto puffsOf = [&](std::initializer_list<float> weights) {
        const int before = dust.LiveCount();
        for (float weight : weights)
            feet.FootL({{}, weight});
        Pass(FrameTime);
        return dust.LiveCount() - before;
    };
    EXPECT_EQ(puffsOf({0.5f, 0.5f}), 1);
    EXPECT_EQ(puffsOf({0.49f}), 0);
    EXPECT_EQ(puffsOf({0.6f, 0.4f}), 1);
    looks->SetVisible(false);
    EXPECT_EQ(puffsOf({1}), 0);
}

}
