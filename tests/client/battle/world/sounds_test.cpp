#include "battle/foundation/audio/audio_database.h"
#include "battle/foundation/components/audio_effect.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/space/space_components.h"
#include "client/presentation/actors/control_material_proxy.h"
#include "client/presentation/audio/actor_audio_holder.h"
#include "config/loot/loot_config.h"
#include "engine/audio/audio_listener.h"
#include "engine/audio/audio_source.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/transform.h"
#include "tests/client/battle/world/scripted_battle.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Client
{

using App::Client::Battle::Audio::AudioDatabase;
using App::Client::Battle::Audio::AudioEffect;
using Lib::Engine::AudioSource;
using Shared::Component::DestroyAfterFadeOut;
using namespace Events::Payload;

class BattleSounds : public ScriptedBattle
{
protected:
    static std::vector<AudioSource*> Playing()
    {
        std::vector<AudioSource*> sources;
        Lib::Engine::FindAll(sources);
        std::erase_if(sources, [](auto* source) { return !source->IsPlaying(); });
        return sources;
    }

    // without the number of a variant: "Death Hurt"
    static std::string Heard()
    {
        std::vector<std::string> names;
        for (auto* source : Playing())
            names.push_back(source->Clip->Name().substr(0, source->Clip->Name().find('_')));
        std::ranges::sort(names);
        std::string text;
        for (auto& name : names)
            text += (text.empty() ? "" : " ") + name;
        return text;
    }

    static AudioEffect Named(const std::string& name)
    {
        for (auto& category : AudioDatabase::Instance().Categories())
            for (auto& [key, data] : category.AudioDatas)
                if (key->Name() == name)
                    return AudioEffect(*key);
        return AudioEffect(-1);
    }

    // and is told twice, as on a bad line
    template <class TEvent>
    void Happens(const TEvent& event)
    {
        const ImportantEvents events(Important(Make(event)));
        Send(events), Send(events);
        Tick({});
    }
};

TEST_F(BattleSounds, EventsAreHeardOnce)
{
    const auto ring = IdOf<Shared::Configs::LootConfig>("Config/Rings/AmberRing");
    struct
    {
        const char* Name;
        std::function<void()> Happen;
        std::string Sounds;
    } cases[] = {
        {"a blow", [&] { Happens(DamageEvent{{}, Rival, {}}); }, "Hurt"},
        {"a death", [&] { Happens(DeathEvent{Rival, {}}); }, "Death"},
        {"a wolf's", [&] { Happens(DeathEvent{7, {}}); }, "WolfDeath"},
        {"nobody's", [&] { Happens(DeathEvent{99, {}}); }, ""},
        {"own loot", [&] { Happens(LootPickedUpEvent{Me, ring}); }, "LootTaken"},
        {"a rival's loot", [&] { Happens(LootPickedUpEvent{Rival, ring}); }, ""},
        {"a raise",
         [&] {
             const Entity fallen = Fighter(Rival);
             Server->Entities.Add<Shared::Component::Stats::TagKnockedDown>(fallen);
             Tick({fallen}), Tick({}), Tick({fallen}), Tick({Fighter(Rival)}), Tick({Fighter(Rival)});
         },
         "Raised"},
        {"a hidden one's",
         [&] {
             Entities().Get<Client::ControlMaterialProxy>(ViewOf(Rival)).SetVisible(false);
             Happens(DamageEvent{{}, Rival, {}});
         },
         ""},
    };
    for (auto& c : cases)
    {
        Begin();
        Tick({Fighter(Me), Fighter(Rival, {3, 0}), Actor(7)});
        c.Happen();
        EXPECT_EQ(Heard(), c.Sounds) << c.Name;
        Run(3);
        EXPECT_EQ(Playing().size(), c.Sounds.empty() ? 0 : 1) << c.Name;
        Run(120);
        EXPECT_EQ(Heard(), "") << c.Name;
    }
}

// Flames hurt ten times a second.
TEST_F(BattleSounds, AnActorEndsEachCryAndVariesIt)
{
    Begin();
    Tick({Fighter(Me), Fighter(Rival, {3, 0})});

    struct Cry
    {
        Lib::Engine::AudioClip* Clip;
        double Seconds = 0;
    };
    std::vector<Cry> cries;
    bool wasSilent = true;
    for (int frame = 0; frame < 300; ++frame)
    {
        if (frame % 6 == 0)
            Happens(DamageEvent{{}, Rival, {}});
        else
            Run();

        const auto playing = Playing();
        if (!playing.empty())
        {
            if (wasSilent)
                cries.push_back({playing[0]->Clip.Get()});
            cries.back().Seconds += FrameTime;
        }
        wasSilent = playing.empty();
    }

    EXPECT_GE(cries.size(), 10);
    for (std::size_t i = 0; i < cries.size(); ++i)
    {
        EXPECT_NEAR(cries[i].Seconds, cries[i].Clip->Length(), 2 * FrameTime) << i;
        EXPECT_TRUE(i == 0 || cries[i].Clip != cries[i - 1].Clip) << i;
    }
}

TEST_F(BattleSounds, OfTheServerStartAtTheirPlaceAndFade)
{
    const Entity loop = Make(Identity(8), TransformComponent({3, 4}, 0), Named("Fire"), DestroyAfterFadeOut{1});
    Tick({Fighter(Me, {5, 6}), loop});
    ASSERT_EQ(Heard(), "Fire");
    auto& source = *Playing()[0];
    EXPECT_EQ(source.GetTransform().Position(), Vector3(3, 0, 4));
    EXPECT_EQ(Lib::Engine::AudioListener::Current()->GetTransform().Position(), Vector3(5, 0, 6));
    EXPECT_EQ(source.Volume, 1);

    Tick({}, {8});
    Run(30);
    EXPECT_NEAR(source.Volume, 0.5f, 0.05f);
    Run(35);
    EXPECT_EQ(Heard(), "");

    // the next one has nothing of it
    Tick({Make(Identity(9), TransformComponent({0, 0}, 0), Named("ShortSwordUse"))});
    ASSERT_EQ(Heard(), "ShortSwordUse");
    EXPECT_EQ(Playing()[0]->Volume, 1);
    EXPECT_FALSE(Playing()[0]->Loop);
}

}
