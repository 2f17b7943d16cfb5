/*
 * Loads a clip, leaves it paused and lets taps start and stop it, in place or in a popup. Play
 * clears the player and starts the load, OnClipLoaded puts up the result, and Toggle has an effect
 * only once the player has a clip. The button passes its clip to the popup's setting, whose view
 * hands it on to Play.
 */
#include "app/views/video_views.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"

namespace App::Client::Shared::Views
{

using namespace Lib::Engine;

void VideoPlayerView::OnCreated() { _playButton->OnClick().Add({this, &VideoPlayerView::Toggle}); }

void VideoPlayerView::Play(const AssetTicketVideoClip& clip)
{
    // The player lets go of the old clip here, before the ticket that holds it is released below.
    _videoPlayer->Stop();
    _videoPlayer->SetClip(nullptr);
    _videoPlayer->Node().SetActive(false);
    _playButtonNode->SetActive(false);
    _spinner->SetActive(clip.HasKey());

    _clip.Release();
    _clip = clip;
    if (_clip.HasKey())
        _clip.Load().OnCompleted({this, &VideoPlayerView::OnClipLoaded});
}

void VideoPlayerView::OnClipLoaded(PendingLoad<VideoClip> load)
{
    // An earlier load may end late: after Play with A and then with B, the end of A carries
    // another operation than the present ticket and is ignored.
    if (load.Operation() != _clip.Handle().Operation())
        return;

    // Stops before the result is looked at, so that it doesn't turn on forever after a failed
    // load.
    _spinner->SetActive(false);
    if (!load.Result())
        return;

    _videoPlayer->Node().SetActive(true);
    _videoPlayer->SetClip(load.Result());
    // Started and paused at once, so that a picture stands there while it waits for a tap.
    _videoPlayer->Play();
    _videoPlayer->Pause();
    _playButtonNode->SetActive(true);
}

void VideoPlayerView::Toggle()
{
    if (!_videoPlayer->Clip())
        return;

    const bool wasPlaying = _videoPlayer->IsPlaying();
    wasPlaying ? _videoPlayer->Stop() : _videoPlayer->Play();
    // The sign shows while the video rests: a tap that stops it brings the sign back, and one that
    // starts it takes the sign away.
    _playButtonNode->SetActive(wasPlaying);
}

void VideoPlayerView::Describe(TypeBuilder<VideoPlayerView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_videoPlayer, .Required = true),
        FIELD(_playButton, .Required = true),
        FIELD(_playButtonNode, .Required = true),
        FIELD(_spinner, .Required = true),
    });
}

void VideoPlayerModalView::Init(const AssetTicketVideoClip& clip, const Delegate<void()>& closeAction)
{
    _videoPlayerView->Play(clip);
    _closeListener.Dispose();
    _closeListener = _closeButton->OnClick().Add(closeAction);
}

void VideoPlayerModalView::Describe(TypeBuilder<VideoPlayerModalView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_videoPlayerView, .Required = true), FIELD(_closeButton, .Required = true)});
}

void VideoPlayerButton::OnClick() { UI::ModalWindows::ShowModal<VideoPlayerModalView::Setting>(VideoClip); }

void VideoPlayerButton::Describe(TypeBuilder<VideoPlayerButton>& type)
{
    type.Define<AButtonAction>({FIELD(VideoClip)});
}

}
