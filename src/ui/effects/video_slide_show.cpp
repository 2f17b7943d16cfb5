/*
 * Plays a list of video slides with two players on one node, so that the next clip can get ready
 * while the present one runs. PlaySlide swaps the players, plays the clip if the back buffer
 * already holds it or else loads it, and then prepares the following slide. Clips load
 * asynchronously: Take marks a player as waiting, and HandOverClips gives it the clip once loading
 * is done.
 */
#include "ui/effects/video_slide_show.h"

#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scenes.h"

namespace Lib::Engine::UI
{

using Logging::DebugLogger;

static void Load(VideoSlideShow::Slide& slide)
{
    if (slide.VideoRef.HasKey())
        slide.VideoRef.Load();
    else
        DebugLogger::LogError("Slide", "Video reference is invalid!");
}

std::optional<std::string> VideoSlideShow::Slide::LoadAddress() const
{
    return VideoRef.HasKey() ? std::optional(VideoRef.Key()) : std::nullopt;
}

void VideoSlideShow::Init()
{
    // Several methods call Init, and a second run would add another player to the node.
    if (std::exchange(_isInited, true))
        return;
    const auto first = _activePlayer.Player = Node().FindComponent<VideoPlayer>();
    const auto twin = _backBufferPlayer.Player = Node().AddComponent<VideoPlayer>();
    // Both players draw into the same texture, so a swap needs no change to whatever shows it.
    twin->TargetTexture = first->TargetTexture;
    twin->PlaysWhenEnabled = first->PlaysWhenEnabled;
    twin->IsLooping = first->IsLooping;
    twin->PlaybackSpeed = first->PlaybackSpeed;
    for (auto player : {first, twin})
        player->LoopPointReached.Add({this, &VideoSlideShow::NoteLoopPoint});
}

void VideoSlideShow::OnEnabled()
{
    if (Slides.empty())
        return Destroy(*this);
    for (auto& slide : Slides)
        if (slide.Handle)
            slide.Handle->SetActive(false);
}

void VideoSlideShow::OnDestroyed()
{
    // PlaySlide releases nothing, so loaded clips are held until here.
    for (auto& slide : Slides)
        slide.VideoRef.Release();
}

void VideoSlideShow::PreLoad()
{
    Init();
    for (auto& slide : Slides)
        Load(slide);
    // The first slide goes to the back buffer, where PlaySlide(0) then finds it.
    if (!Slides.empty())
        PrepareVideoClip(Slides.front());
}

void VideoSlideShow::PrepareVideoClip(Slide& slide)
{
    Init();
    // Taking the slide again would clear a clip that is already prepared.
    if (_backBufferPlayer.Held == &slide)
        return;
    if (!_backBufferPlayer.Player->IsOn())
        DebugLogger::LogError("AsyncSlidePlayer", "Can only preload video when player is enabled",
                              _backBufferPlayer.Player.Get());
    Take(_backBufferPlayer, slide);
}

void VideoSlideShow::Take(AsyncSlidePlayer& player, Slide& slide)
{
    player.Player->SetClip(nullptr);
    player.Held = &slide;
    // Held and IsWaiting are set before the hand-over below, which reads both; a clip that is
    // already loaded is passed on within this same call.
    player.IsWaiting = true;
    Load(slide);
    HandOverClips();
}

// A player gets the clip of the slide that it holds by then, so one that loads too late is never set.
void VideoSlideShow::HandOverClips()
{
    for (auto* player : {&_activePlayer, &_backBufferPlayer})
    {
        if (!player->IsWaiting || !player->Held->VideoRef.Handle().IsDone())
            continue;
        player->IsWaiting = false;
        player->Player->SetClip(player->Held->VideoRef.Asset());
        // The role is looked up now and not when loading began, so a clip requested for the back
        // buffer starts playing if its player has become active since.
        player == &_activePlayer ? player->Player->Play() : player->Player->Prepare();
    }
}

void VideoSlideShow::PlaySlide(int id)
{
    // Tested before anything changes, so a wrong id leaves the present slide running.
    if (id < 0 || id >= std::ssize(Slides))
        throw IndexError("There is no such slide.");
    Init();
    auto slideOf = [&](int number) -> Slide& { return Slides[static_cast<std::size_t>(number)]; };
    // The old handle goes off before the new one goes on; when the same slide is played again, its
    // handle ends up on.
    if (auto before = slideOf(std::exchange(_slideId, id)).Handle)
        before->SetActive(false);
    if (auto handle = slideOf(id).Handle)
        handle->SetActive(true);

    _activePlayer.Player->SetClip(nullptr);
    // The present player is read before the assignment, so it becomes the back buffer and holds no
    // slide. Going from slide 0 to 1, the player that prepared 1 becomes active and the one that
    // showed 0 is free for 2.
    _activePlayer = std::exchange(_backBufferPlayer, {_activePlayer.Player});
    if (_activePlayer.Held == &slideOf(id))
        _activePlayer.Player->Play();
    else
        Take(_activePlayer, slideOf(id));

    // The last slide has no successor to prepare. PlayNextSlide then wraps to 0, which Take loads
    // on demand.
    if (!IsOnLastSlide())
        PrepareVideoClip(slideOf(id + 1));
    _loopPointReached = false;
}

void VideoSlideShow::PlayNextSlide() { PlaySlide(IsOnLastSlide() ? 0 : _slideId + 1); }
// Stops at the first slide and does not wrap: from 0 it plays 0 again.
void VideoSlideShow::PlayPreviousSlide() { PlaySlide(std::max(_slideId - 1, 0)); }

bool VideoSlideShow::CurrentSlideFullyPlayed() const
{
    // A missing or idle player counts as finished too, so this is true before Init as well.
    return _loopPointReached || !_activePlayer.Player || !_activePlayer.Player->IsPlaying();
}

std::vector<std::optional<std::string>> VideoSlideShow::VideoAddresses() const
{
    std::vector<std::optional<std::string>> addresses;
    // Slides without a key add an empty entry, so a place in the result equals the slide's id.
    for (auto& slide : Slides)
        addresses.push_back(slide.LoadAddress());
    return addresses;
}

void VideoSlideShow::AddSlideHandleClickListeners(const OnHandleClick& onClick)
{
    for (int id = 0; auto& slide : Slides)
    {
        // The lambda copies the callback and the id, because it runs after this loop has ended and
        // id has moved on.
        if (slide.Button)
            slide.Button->OnClick().Add([onClick, id] { onClick(id); });
        else
            Logging::ObjectExtensions::LogError(*this, Format("Handle button not set for video slide #{0}.", id));
        // Counted for slides without a button too, so ids stay those that PlaySlide takes.
        ++id;
    }
}

void VideoSlideShow::Slide::Describe(TypeBuilder<Slide>& type)
{
    type.Define({FIELD(Handle), FIELD(Button), FIELD(VideoRef, .Json = "_videoRef")});
}

void VideoSlideShow::Describe(TypeBuilder<VideoSlideShow>& type)
{
    type.Define<SceneBehaviour>({FIELD(Slides)});
    type.Operations({OPERATION(PlaySlide), OPERATION(PlayNextSlide), OPERATION(PlayPreviousSlide)});
    // Init uses the node's player without testing for it.
    type.Needs<VideoPlayer>();
}

}
