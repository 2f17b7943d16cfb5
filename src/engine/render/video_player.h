#pragma once

#include "engine/base/event_list.h"
#include "engine/render/texture.h"
#include "engine/render/video_clip.h"
#include "engine/scene/scene_behaviour.h"

#include <cstdint>
#include <deque>
#include <memory>

namespace Lib::Engine
{

// Plays a clip into a texture, on real time, while it is on.
//
// - Frames are decoded on other threads, a few ahead. Those that come too late are left out.
// - Its time begins with the first frame. The texture keeps the last one that was shown.
class VideoPlayer final : public SceneBehaviour
{
public:
    Ref<Texture> TargetTexture; // takes the clip's size
    bool PlaysWhenEnabled = false;
    bool IsLooping = false;
    float PlaybackSpeed = 1;

    // At the clip's end, whether it loops or stops there.
    EventList<> LoopPointReached;

    // Setting another one stops it.
    Ref<VideoClip> Clip() const { return _clip; }
    void SetClip(Ref<VideoClip> clip);

    // Decodes the first frames, and shows none.
    void Prepare() { _isPrepared = true; }

    void Play();

    // Its time stands still until Play. The frame that is due is still shown, also the first.
    void Pause() { _isPaused = true; }

    // Back to the start, and nothing stays decoded.
    void Stop();

    bool IsPlaying() const { return _isPlaying && !_isPaused && _clip; }

    // counted over all loops; -1 before the first
    std::int64_t ShownFrame() const { return _shown; }

    // of all players, those being decoded too
    static int PicturesInMemory();

    static void Describe(TypeBuilder<VideoPlayer>& type);

private:
    struct Frame;
    class Decoding;

    void OnEnabled() override;
    void OnDisabled() override { Stop(); }
    void OnUpdate() override;

    std::int64_t DueFrame() const;
    void DecodeAhead();
    void ShowDueFrame();

    Ref<VideoClip> _clip;

    bool _isPrepared = false;
    bool _isPlaying = false;
    bool _isPaused = false;
    double _time = 0;
    std::int64_t _shown = -1;
    std::deque<std::shared_ptr<Frame>> _ahead;
};

}
