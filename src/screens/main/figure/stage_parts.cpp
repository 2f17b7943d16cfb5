#include "screens/main/figure/stage_parts.h"

#include "app/meta/meta_routes.h"
#include "engine/describe/type_builder.h"
#include "engine/render/camera.h"
#include "engine/scene/transform.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/graphics/raw_image.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void MetaPlayerRotator::OnStarted()
{
    const auto follow = [this, front = _rotatingTransform->LocalRotation()](auto& route) {
        const bool isProfile = dynamic_cast<Routes::MetaProfileRoute*>(route.get());
        Node().SetActive(!isProfile);
        if (isProfile)
            _rotatingTransform->SetLocalRotation(front);
    };
    Lib::Basis::SubscribeAndFireWith(MetaFacade::Current().Router.CurrentRoute(), follow, _unsubscriber);
}

void MetaPlayerRotator::OnDrag(PointerEvent& event)
{
    _rotatingTransform->Turn({0, 1, 0}, -event.Delta.x / Canvas::PixelsPerUnit() * _speedFactor);
}

void PlayerRenderTextureConnector::OnEnabled()
{
    FitTexture();
    if (_playerCamera)
        _playerCamera->SetEnabled(true);
}

void PlayerRenderTextureConnector::FitTexture()
{
    Ref<RenderTexture> texture;
    _playerRenderTexture->EnsureRT(texture);
    if (_playerCamera && texture)
        _playerCamera->SetTargetTexture(texture);
}

void PlayerRenderTextureConnector::OnDisabled()
{
    if (_playerCamera)
        _playerCamera->SetEnabled(false);
}

void MetaPlayerRotator::Describe(TypeBuilder<MetaPlayerRotator>& type)
{
    type.Define<SceneBehaviour>({FIELD(_speedFactor), FIELD(_rotatingTransform, .Required = true)});
}

void PlayerRenderTextureConnector::Describe(TypeBuilder<PlayerRenderTextureConnector>& type)
{
    type.Define<SceneBehaviour>({FIELD(_playerImage, .Required = true), FIELD(_playerCamera)});
}

}
