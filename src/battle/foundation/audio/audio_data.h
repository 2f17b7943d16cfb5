#pragma once

#include "engine/audio/audio_source.h"

#include <cstdint>
#include <vector>

namespace Lib::Engine
{
class Transform;
}

namespace App::Client::Battle::Audio
{

// How one sound is played.
//
// It only plays where there is a database whose sound is on. Otherwise nothing happens, not even an error.
class AudioData : public Lib::Engine::Asset
{
public:
    struct WeightedItem
    {
        Lib::Engine::AudioClip* AudioClip = nullptr;
        std::uint32_t Weight = 1;

        std::uint32_t GetWeight() const { return Weight; }

        static void Describe(Lib::Engine::TypeBuilder<WeightedItem>& type);
    };

    float Volume() const { return _volume; }
    bool IsLooping() const { return _isLooping; }
    bool Is3d() const { return _is3d; }
    bool IsDestroyedAfterFadeOut() const { return _isDestroyedAfterFadeOut; }
    float FadeoutDuration() const { return _fadeoutDuration; } // seconds

    // of the longest clip, in seconds
    float Length() const;

    // those that may be played
    std::vector<Lib::Engine::AudioClip*> Clips() const;

    // On a source that the caller keeps. It takes all settings from here, but a mixer group only if it has none.
    void Play(Lib::Engine::AudioSource& source) const;

    // Once, on a pooled source that goes back by itself. The sound has no place, and outlives the scene.
    void Play() const;

    // A pooled source that stays at the transform until it is given back.
    static Lib::Engine::AudioSource& CreateAudioSourceForTarget(Lib::Engine::Transform& target);

    static void Describe(Lib::Engine::TypeBuilder<AudioData>& type);

private:
    Lib::Engine::AudioClip* ChooseClip() const;
    void PlayClip(Lib::Engine::AudioSource& source, Lib::Engine::AudioClip* clip) const;
    void LogNoClip() const;

    bool _isSingleClip = true;
    Lib::Engine::AudioClip* _audioClip = nullptr;
    std::vector<WeightedItem> _audioClips;
    mutable double _choice = 0; // the last one's place among the weights, from 0 to 1

    float _volume = 1;
    bool _isLooping = false;
    bool _is3d = false;
    float _spatialBlend = 1;
    float _minDistance = 1;
    float _maxDistance = 20;

    bool _isDestroyedAfterFadeOut = true;
    float _fadeoutDuration = 0.5f;
};

}
