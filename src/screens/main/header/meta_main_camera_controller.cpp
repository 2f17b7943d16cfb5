#include "screens/main/header/meta_main_camera_controller.h"

#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/transform.h"
#include "engine/tween/tween.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using namespace Header;

// not at its start: a route may come before that
void MetaMainCameraController::OnCreated() { _cameraInitialPosition = _metaCameraTransform->Position(); }

void MetaMainCameraController::OnEnabled()
{
    using Self = MetaMainCameraController;
    SubscribeWith(MetaFacade::Current().Router.CurrentRoute(), {this, &Self::HandleCurrentRoute}, _unsubscriber);
    HearMessage<UpdateMetaHeadStateMessage>({this, &Self::OnUpdateMetaHeadMessage}, _unsubscriber);
}

void MetaMainCameraController::HandleCurrentRoute(const Routes::RoutePtr& route)
{
    auto* inventory = dynamic_cast<Routes::MetaInventoryRoute*>(route.get());
    if (inventory && !inventory->KeepSubscreen)
        MoveTo(_cameraInventoryPosition);
    else if (dynamic_cast<Routes::MetaMainRoute*>(route.get()))
        MoveTo(_cameraInitialPosition);
}

void MetaMainCameraController::OnUpdateMetaHeadMessage(const UpdateMetaHeadStateMessage& message)
{
    MoveTo(message.HeaderState == MetaHeaderState::SubScreen ? _cameraInventoryClosePosition
           : message.HeaderState == MetaHeaderState::Armor   ? _cameraInventoryPosition
                                                             : _cameraInitialPosition);
}

void MetaMainCameraController::MoveTo(const Vector3& position)
{
    KillTweens(*_metaCameraTransform);
    TweenTo(*_metaCameraTransform, &Transform::Position, &Transform::SetPosition, position, _timeCameraMove);
}

void MetaMainCameraController::Describe(TypeBuilder<MetaMainCameraController>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_cameraInventoryPosition),
        FIELD(_cameraInventoryClosePosition),
        FIELD(_timeCameraMove),
        FIELD(_metaCameraTransform, .Required = true),
    });
}

}
