#pragma once

#include "engine/base/vectors.h"
#include "screens/main/header/header_messages.h"
#include "screens/names.h"
#include "ui/routing/ui_route.h"

namespace App::Client::Meta::Views
{

// Moves the camera of the menus between its own place and the two of the inventory.
class MetaMainCameraController final : public SceneBehaviour
{
public:
    void MoveTo(const Lib::Engine::Vector3& position);

    static void Describe(TypeBuilder<MetaMainCameraController>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    void HandleCurrentRoute(const UI::Routing::RoutePtr& route);
    void OnUpdateMetaHeadMessage(const Header::UpdateMetaHeadStateMessage& message);

    // in the world
    Lib::Engine::Vector3 _cameraInventoryPosition{0};
    Lib::Engine::Vector3 _cameraInventoryClosePosition{0};
    float _timeCameraMove = 0.25f;
    Ref<Transform> _metaCameraTransform;

    Lib::Engine::Vector3 _cameraInitialPosition{0};
    Unsubscriber _unsubscriber;
};

}
