#include "battle/abilities/nodes/views/audio_node.h"

#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/audio_effect.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/identity/identity.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

using App::Client::Battle::Audio::AudioEffect;
using App::Client::Battle::Audio::AudioKey;
using Component::DestroyAfterFadeOut;
using Component::Lifecycle::DeactivationTimer;
using Lib::Engine::Format;

namespace
{

// Clips of 1 and 2.5 seconds, and keys whose names say what they are for.
std::map<std::string, std::string> FilesWith(const std::string& audio)
{
    std::map<std::string, std::string> files{{"Short.asset", R"({ "$type": "AudioClip", "Frames": 44100 })"},
                                             {"Long.asset", R"({ "$type": "AudioClip", "Frames": 110250 })"},
                                             {"Sounds.asset", R"({ "$type": "AudioDatabase", "_audioCategories": [
            { "_name": "Blows", "AudioDatas": {
                "Preloaded/Blow": { "_audioClip": "Preloaded/Short", "_fadeoutDuration": 0.25 },
                "Preloaded/Choice": { "_isSingleClip": false,
                    "_audioClips": [{ "AudioClip": "Preloaded/Short" }, { "AudioClip": "Preloaded/Long", "Weight": 3 }], "_isDestroyedAfterFadeOut": false } } },
            { "_name": "Loops", "AudioDatas": {
                "Preloaded/Blow": { "_audioClip": "Preloaded/Long" },
                "Preloaded/Loop": { "_audioClip": "Preloaded/Short", "_isLooping": true } } } ] })"},
                                             {"Graph.asset", R"({ "$type": "EffectConfig",
            "Parameters": { "none": { "$type": "Parameter<AudioKey>" },
                "key": { "$type": "Parameter<AudioKey>", "_value": "Preloaded/Choice" } },
            "Nodes": { "start": { "$type": "EffectNode" }, "sound": { "$type": "AudioNode", "Audio": )" +
                                                                 audio + R"( },
                "key": { "$type": "ParameterNode", "_impl": { "$type": "ParameterImpl<AudioKey>", "_parameterName": "key" } } },
            "Edges": [ "start.OnStart -> sound.Start", "key.Value -> sound.ParametrizedAudioKey" ] })"}};
    for (auto* key : {"Blow", "Choice", "Loop", "Unknown"})
        files[std::string(key) + ".asset"] = R"({ "$type": "AudioKey" })";
    return files;
}

// What clients learn of it, and for how many ticks.
std::string Sounds(EffectBattle& battle)
{
    std::string text;
    auto& entities = battle.World.EntityManager();
    ECS::Query sounds =
        entities.MakeQuery().All<Component::Identity, AudioEffect, DeactivationTimer, DestroyAfterFadeOut>();
    sounds.ForEach([&](AudioEffect& sound, DeactivationTimer& timer, DestroyAfterFadeOut& fade) {
        text += Format("{0} {1} for {2}, fades in {3}", sound.AudioKeyId, sound.AudioKey().Name(), timer.TotalFrames,
                       fade.FadeOutTime);
    });
    return text;
}

}

TEST(AudioNodes, TellClientsOfASoundForAsLongAsItLasts)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    const std::string twice = "The key Blow is already in combined dictionary. You can't add the same key to several "
                              "categories.";
    struct
    {
        const char *Audio, *Sound, *Error = "";
    } cases[] = {
        {R"({ "AudioKey": "Preloaded/Blow" })", "0 Blow for 15, fades in 0.25"},
        {R"({})", "1 Choice for 37, fades in 0"},
        {R"({ "AudioKey": "Preloaded/Loop" })", "2 Loop for 2147483647, fades in 0.5"},
        {R"({ "AudioKey": "Preloaded/Unknown" })", "-1 EmptyAudioKey for 1, fades in 0.5"},
    };
    for (auto& c : cases)
    {
        Preload preload(FilesWith(c.Audio));
        RecordedLog log;
        EffectBattle battle;
        battle.Start(*Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph"));
        battle.Tick();
        battle.Tick();
        EXPECT_EQ(Sounds(battle), c.Sound) << c.Audio;
        ASSERT_EQ(log.Lines().size(), 1) << c.Audio;
        EXPECT_TRUE(log.Lines()[0].contains(twice)) << log.Lines()[0];
    }
}

TEST(AudioNodes, WithoutAKeyAreSilent)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    for (bool isIgnored : {false, true})
    {
        auto files = FilesWith(isIgnored ? R"({ "IgnoreIfNull": true })" : "{}");
        auto& graph = files.at("Graph.asset");
        graph.replace(graph.find(R"("_parameterName": "key")"), 23, R"("_parameterName": "none")");
        Preload preload(files);
        RecordedLog log;
        EffectBattle battle;
        battle.Start(*Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph"));
        for (int tick = 0; tick < 3; ++tick)
            battle.Tick();
        EXPECT_EQ(Sounds(battle), "");
        for (auto& line : log.Lines())
            EXPECT_TRUE(!isIgnored && line.ends_with("AudioKey is null!")) << line;
        EXPECT_EQ(log.Lines().empty(), isIgnored);

        // and nothing keeps the effect alive
        EXPECT_EQ(battle.EntityCount(), 0);
    }
}

}
