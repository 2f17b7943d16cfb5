/*
 * Declares a video player for use in place, a popup around it and a button that opens the popup.
 * The clip travels as a ticket from the button to the setting, then to the popup's view and on to
 * the player, which does the loading. Closing goes the other way, through a delegate that leads
 * back to the setting.
 */
#pragma once

#include "engine/assets/asset_ticket.h"
#include "engine/render/video_player.h"
#include "ui/elements/control_companions.h"
#include "ui/modals/a_animated_modal_setting.h"

namespace Lib::Engine
{
class Button;
}

namespace App::Client::Shared::Views
{

using AssetTicketVideoClip = Lib::Engine::AssetTicketOf<Lib::Engine::VideoClip>;

// Loads a clip and shows its first frame; a tap plays it, the next one stops it. It holds the clip while it is on.
class VideoPlayerView final : public Lib::Engine::SceneBehaviour
{
public:
    // May be called again to change the clip; a ticket without a key just clears the view.
    void Play(const AssetTicketVideoClip& clip);

    static void Describe(Lib::Engine::TypeBuilder<VideoPlayerView>& type);

private:
    void OnCreated() override;
    // Nothing loads the clip again when the view is switched back on; that takes another Play.
    void OnDisabled() override { _clip.Release(); }
    void OnClipLoaded(Lib::Engine::PendingLoad<Lib::Engine::VideoClip> load);
    void Toggle();

    Lib::Engine::Ref<Lib::Engine::VideoPlayer> _videoPlayer;
    Lib::Engine::Ref<Lib::Engine::Button> _playButton;
    Lib::Engine::Ref<Lib::Engine::SceneNode> _playButtonNode; // the sign on it
    Lib::Engine::Ref<Lib::Engine::SceneNode> _spinner;

    // Its handle tells which load is the wanted one; OnClipLoaded compares against it.
    AssetTicketVideoClip _clip;
};

class VideoPlayerModalView final : public Lib::Engine::SceneBehaviour
{
public:
    class Setting final : public Lib::Engine::UI::ModalWindows::AAnimatedModalSetting<VideoPlayerModalView>
    {
    public:
        AssetTicketVideoClip Video;

        explicit Setting(AssetTicketVideoClip video = {}) : Video(std::move(video)) {}

    private:
        std::string BlueprintName() const override { return "VideoPopup"; }
        // The view knows the setting only as this delegate, so its close button ends in Hide
        // below.
        void InitView(VideoPlayerModalView& view) override { view.Init(Video, {this, &Setting::Close}); }
        void Close() { Hide(); }
    };

    void Init(const AssetTicketVideoClip& clip, const Lib::Engine::Delegate<void()>& closeAction);

    static void Describe(Lib::Engine::TypeBuilder<VideoPlayerModalView>& type);

private:
    Lib::Engine::Ref<VideoPlayerView> _videoPlayerView;
    Lib::Engine::Ref<Lib::Engine::Button> _closeButton;
    // Kept so that another Init can drop the former close action instead of adding a second.
    Lib::Engine::Subscription _closeListener;
};

// Opens that window.
class VideoPlayerButton final : public Lib::Engine::UI::Elements::AButtonAction
{
public:
    AssetTicketVideoClip VideoClip;

    void OnClick() override;

    static void Describe(Lib::Engine::TypeBuilder<VideoPlayerButton>& type);
};

}
