#include "engine/ui/appears_late.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/canvas_group.h"

namespace Lib::Engine
{

void AppearsLate::OnEnabled()
{
    _enabledAt = Clock::UnscaledNow();
    OnUpdate();
}

void AppearsLate::OnUpdate()
{
    Node().FindComponent<CanvasGroup>()->SetAlpha(Clock::UnscaledNow() - _enabledAt >= Seconds ? 1 : 0);
}

void AppearsLate::Describe(TypeBuilder<AppearsLate>& type)
{
    type.Define<SceneBehaviour>({FIELD(Seconds, .IsMain = true)});
    type.Needs<CanvasGroup>();
}

}
