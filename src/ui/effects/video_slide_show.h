#pragma once

#include "engine/assets/asset_ticket.h"
#include "engine/render/video_player.h"
#include "engine/ui/controls/button.h"

#include <optional>
#include <string>
#include <vector>

namespace Lib::Engine::UI
{

using AssetTicketVideoClip = AssetTicketOf<VideoClip>;

// Clips that are shown one at a time. The node's video player and a twin of it take turns: while one plays, the other
// holds the next slide ready.
class VideoSlideShow final : public SceneBehaviour
{
public:
    struct Slide
    {
        Ref<SceneNode> Handle; // active while this slide is the current one
        Ref<Engine::Button> Button;
        AssetTicketVideoClip VideoRef;

        std::optional<std::string> LoadAddress() const;

        static void Describe(TypeBuilder<Slide>& type);
    };

    using OnHandleClick = Delegate<void(int slide)>;

    std::vector<Slide> Slides;

    void Init();

    // All clips begin to load, and the first is made ready.
    void PreLoad();
    void PrepareVideoClip(Slide& slide);

    void PlaySlide(int id);
    void PlayNextSlide(); // after the last one comes the first
    void PlayPreviousSlide();

    int CurrentSlideId() const { return _slideId; }
    bool IsOnFirstSlide() const { return _slideId == 0 || Slides.empty(); }
    bool IsOnLastSlide() const { return _slideId + 1 == std::ssize(Slides) || Slides.empty(); }

    // It has reached its end once, or nothing plays.
    bool CurrentSlideFullyPlayed() const;

    std::vector<std::optional<std::string>> VideoAddresses() const;
    void AddSlideHandleClickListeners(const OnHandleClick& onClick);

    static void Describe(TypeBuilder<VideoSlideShow>& type);

private:
    // A player with the slide that it holds, or whose clip it waits for.
    struct AsyncSlidePlayer
    {
        Ref<VideoPlayer> Player;
        Slide* Held = nullptr;
        bool IsWaiting = false;
    };

    void OnStarted() override { Init(); }
    void OnEnabled() override;
    void OnUpdate() override { HandOverClips(); }
    void OnDestroyed() override;

    void Take(AsyncSlidePlayer& player, Slide& slide);
    void HandOverClips();
    void NoteLoopPoint() { _loopPointReached = true; }

    AsyncSlidePlayer _activePlayer;
    AsyncSlidePlayer _backBufferPlayer;
    int _slideId = 0;
    bool _loopPointReached = false;
    bool _isInited = false;
};

}
