#include "ui/elements/hint.h"

#include "core/math/rect_extension.h"
#include "engine/describe/type_builder.h"
#include "engine/input/input.h"
#include "engine/scene/scene_node.h"
#include "ui/effects/rect_transform_extension.h"

namespace Lib::Engine::UI::Elements
{

void Hint::SetShown(bool isShown)
{
    _shouldBeShown = isShown;
    Node().SetActive(isShown);
}

void Hint::OnStarted()
{
    _boundary = Node().FindComponentAbove<HintBoundary>();
    Place();
    if (!_shouldBeShown)
        Hide();
}

void Hint::OnUpdate()
{
    Place();
    if (!Input::Touches().empty() || Input::WentDown(MouseButton::Left))
        Hide();
}

void Hint::Place()
{
    if (!_boundary)
        return;
    auto& rect = RectOf(*this);
    const auto boundary = RectTransformExtension::GetScreenSpaceRect(RectOf(*_boundary));
    for (auto& position : PotentialPositions)
    {
        if (!position)
            continue;
        rect.SetPosition(position->Position());
        const auto shift =
            Mathematics::RectExtension::ComputePenetration(RectTransformExtension::GetScreenSpaceRect(rect), boundary);
        if ((shift.x == 0 || IsFree(Direction::Horizontal)) && (shift.y == 0 || IsFree(Direction::Vertical)))
            return rect.SetPosition(rect.Position() + Vector3(shift, 0));
    }
}

void Describe(EnumBuilder<Hint::Direction>& values) { values.DefineBits({VALUE(Vertical), VALUE(Horizontal)}); }

void Hint::Describe(TypeBuilder<Hint>& type)
{
    type.Define<SceneBehaviour>({FIELD(PotentialPositions), FIELD(FreeAxis)});
    type.Operations({OPERATION(Show), OPERATION(Hide)});
    type.Needs<RectTransform>();
}

void HintBoundary::Describe(TypeBuilder<HintBoundary>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<RectTransform>();
}

}
