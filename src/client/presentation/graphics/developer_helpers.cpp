/*
 * Helps developers on a device: one behaviour requests storage permissions on creation, the other
 * moves its node by touch or mouse.
 */
#include "client/presentation/graphics/developer_helpers.h"

#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/device/screen.h"
#include "engine/input/input.h"
#include "engine/loop/clock.h"
#include "engine/scene/transform.h"

namespace App::Client::Battle::Graphics::Helpers
{

using namespace Lib::Engine;

void RenderDocPermissionRequester::OnCreated()
{
    for (auto* permission : {"android.permission.READ_EXTERNAL_STORAGE", "android.permission.WRITE_EXTERNAL_STORAGE"})
        if (Device::PermissionOf(permission) != Permission::Granted)
            Device::RequestPermission(permission);
}

void SimpleCameraMove::OnUpdate()
{
    if (Input::Touches().empty() && !Input::IsHeld(MouseButton::Left))
        return;

    // A touch takes precedence over the mouse, and only the first finger counts.
    const Vector2 at = Input::Touches().empty() ? Input::MousePosition() : Input::Touches().front().Position;
    auto wayAlong = [](float place, float size) {
        // On a width of 1920, x = 1800 gives 1, x = 100 gives -1 and the middle gives 0.
        return float(place > size - TOUCH_BORDER_SIZE) - float(place < TOUCH_BORDER_SIZE);
    };
    // The screen's height steers the world's z, so the node stays level.
    const Vector3 way(wayAlong(at.x, Screen::Width), 0, wayAlong(at.y, Screen::Height));
    // Scaled by the frame's time, so the speed doesn't depend on the frame rate. In a corner both
    // axes add up, to about 71 units a second.
    GetTransform().SetPosition(GetTransform().Position() + way * SPEED * float(Clock::Delta()));
}

void RenderDocPermissionRequester::Describe(TypeBuilder<RenderDocPermissionRequester>& type)
{
    type.Define<SceneBehaviour>({});
}

void SimpleCameraMove::Describe(TypeBuilder<SimpleCameraMove>& type) { type.Define<SceneBehaviour>({}); }

}
