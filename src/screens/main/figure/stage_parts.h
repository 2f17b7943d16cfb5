#pragma once

#include "engine/ui/controls/pointer_event.h"
#include "screens/main/figure/menu_mannequins.h"
#include "ui/effects/ui_render_texture.h"

// How the stage meets the canvas.
namespace App::Client::Meta::Views
{

// A drag over its node turns the figure, on every screen but the profile. There he faces the player.
class MetaPlayerRotator final : public SceneBehaviour, public Lib::Engine::IDragHandler
{
public:
    void OnDrag(Lib::Engine::PointerEvent& event) override;

    static void Describe(TypeBuilder<MetaPlayerRotator>& type);

private:
    void OnStarted() override;
    void OnDestroyed() override { _unsubscriber.UnsubscribeAll(); }

    float _speedFactor = 0.5f; // degrees per unit of the canvas
    Ref<Transform> _rotatingTransform;

    Unsubscriber _unsubscriber;
};

// While it is on, the camera draws into the image.
class PlayerRenderTextureConnector final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<PlayerRenderTextureConnector>& type);

private:
    void OnCreated() override { _playerRenderTexture.emplace(_playerImage); }
    void OnEnabled() override;
    void OnLateUpdate() override { FitTexture(); }
    void OnDisabled() override;
    void OnDestroyed() override { _playerRenderTexture.reset(); }

    void FitTexture();

    Ref<RawImage> _playerImage;
    Ref<Camera> _playerCamera; // the scene names it

    std::optional<UI::UiRenderTexture> _playerRenderTexture;
};

}
