/*
 * Plays sounds that have either a single clip or a weighted set of them. ChooseClip picks the
 * clip, PlayClip puts the settings on an AudioSource and starts it. One Play uses the source of
 * the caller, the other takes one from the pool and gives it back after the clip; both do nothing
 * while the AudioDatabase has audio off. Where the last choice fell is kept in _choice, which even
 * const calls move on.
 */
#include "battle/foundation/audio/audio_data.h"

#include "battle/foundation/audio/audio_database.h"
#include "config/resources/resource_provider.h"
#include "core/logging/debug_logger.h"
#include "core/math/weighted_random_roll.h"
#include "engine/base/random.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"
#include "engine_support/pooling/object_pool.h"

#include <algorithm>
#include <cmath>

namespace App::Client::Battle::Audio
{

using namespace Lib::Engine;
using Mathematics::WeightedRandomRoll;
using Pooling::ObjectPool;

namespace
{

constexpr std::string_view OneShotSource = "Audio/AudioEffectOneShot";
constexpr std::string_view PositionalSource = "Audio/AudioSourceEffect";

// The tail of a sound leaves the loudspeakers after its time.
constexpr float SecondsAfterClip = 0.1f;

AudioSource& TakeSource(std::string_view blueprint, SceneNode* parent)
{
    return ObjectPool::Take(Resources::ResourceProvider::Instance().FindAtPath<AudioSource>(blueprint), parent);
}

}

float AudioData::Length() const
{
    if (_isSingleClip)
        return _audioClip ? _audioClip->Length() : 0;
    float length = 0;
    // The longest one, as the choice isn't known beforehand. Missing clips count as 0: 1.5, none
    // and 2 seconds give 2.
    for (auto& item : _audioClips)
        length = std::max(length, item.AudioClip ? item.AudioClip->Length() : 0);
    return length;
}

std::vector<AudioClip*> AudioData::Clips() const
{
    std::vector<AudioClip*> clips;
    if (_isSingleClip)
        clips.push_back(_audioClip);
    else
        for (auto& item : _audioClips)
            clips.push_back(item.AudioClip);
    // Without the gaps, an empty result means that there is nothing to play, which CheckSounds
    // relies on.
    std::erase(clips, nullptr);
    return clips;
}

AudioClip* AudioData::ChooseClip() const
{
    if (_isSingleClip)
        return _audioClip;

    // Numbers of its own: a battle in this process must go on as if nothing were heard.
    static RandomStream steps(1);

    // The weights lie round a circle. Each step goes a third to two thirds of the way, so every clip gets its share,
    // and one of three equal ones never follows itself.
    _choice = std::fmod(_choice + (1 + steps.NextDouble()) / 3, 1.0);
    // From 0.8, a draw of 0.5 steps on by 0.5 to 1.3, which fmod brings back to 0.3. With weights
    // 1, 1 and 2 that is point 1.2 of 4, in the stretch of the second clip.
    auto* item = WeightedRandomRoll::Roll(_audioClips, WeightedRandomRoll::AllItems(),
                                          [this](float total) { return float(_choice) * total; });
    return item ? item->AudioClip : nullptr;
}

void AudioData::LogNoClip() const { Logging::DebugLogger::LogError("Audio", Name() + " Audio clip is null.", this); }

void AudioData::PlayClip(AudioSource& source, AudioClip* clip) const
{
    // The source may have played another sound before, so it is stopped and each setting is
    // written anew.
    source.Stop();
    source.PlaysWhenEnabled = false;
    source.Clip = clip;
    source.Volume = _volume;
    source.Loop = _isLooping;
    // At 0 the place of the source has no effect, whatever _spatialBlend says.
    source.SpatialBlend = _is3d ? _spatialBlend : 0;
    source.MinDistance = _minDistance;
    source.MaxDistance = _maxDistance;
    // A group that the source already has is kept.
    if (!source.Group)
        source.Group = AudioDatabase::Instance().DefaultMixerGroup();

    if (clip)
        source.Play();
    else
        LogNoClip();
}

void AudioData::Play(AudioSource& source) const
{
    if (AudioDatabase::Instance().AudioIsOn())
        PlayClip(source, ChooseClip());
}

void AudioData::Play() const
{
    if (!AudioDatabase::Instance().AudioIsOn())
        return;
    auto* clip = ChooseClip();
    // Asked before a source is taken, as the name and the return time below need a clip.
    if (!clip)
        return LogNoClip();

    auto& source = TakeSource(OneShotSource, nullptr);
    source.Node().SetName("AudioData " + clip->Name());
    KeepAcrossScenes(source.Node());
    PlayClip(source, clip);
    // A clip of 2 seconds gives its source back after 2.1.
    ObjectPool::ReturnOrDestroy(source.Node(), clip->Length() + SecondsAfterClip);
}

AudioSource& AudioData::CreateAudioSourceForTarget(Transform& target)
{
    // Hangs below the target and so moves with it. It has no settings of this sound until Play is
    // called with it.
    return TakeSource(PositionalSource, &target.Node());
}

void AudioData::WeightedItem::Describe(TypeBuilder<WeightedItem>& type)
{
    type.Define({FIELD(AudioClip), FIELD(Weight)});
}

void AudioData::Describe(TypeBuilder<AudioData>& type)
{
    // _choice is left out, being a running state and not a setting.
    type.Define<Asset>({
        FIELD(_isSingleClip),
        FIELD(_audioClip),
        FIELD(_audioClips),
        FIELD(_volume),
        FIELD(_isLooping),
        FIELD(_is3d),
        FIELD(_spatialBlend),
        FIELD(_minDistance),
        FIELD(_maxDistance),
        FIELD(_isDestroyedAfterFadeOut),
        FIELD(_fadeoutDuration),
    });
}

}
