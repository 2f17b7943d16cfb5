/*
 * Puts an arrow on the edge of a box around the screen's centre, turns it towards its target and
 * keeps several arrows from covering one another. UpdateArrow works out the box and the arrow's
 * own place; StandBeside must follow it, with one list shared by the arrows of a frame. Those that
 * come earlier in the list keep their places, and later ones move aside.
 */
#include "client/battle/hud/widgets/on_screen_arrow.h"

#include "client/battle/hud/widgets/status_icons.h"
#include "core/math/vector_extension.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include <algorithm>
#include <numbers>

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

// From the centre, in units. Each axis is cut to the box by itself, so most directions end in a corner.
static constexpr float Reach = 1000;

// Lifts the sine from -1..1 to 0..1. The interval is a whole period, so 0.5 gives two blinks a
// second.
static float Blinking(float interval)
{
    return static_cast<float>(std::sin(Clock::Now() / double(interval) * 2 * std::numbers::pi) + 1) / 2;
}

void OnScreenArrow::UpdateArrow(Vector2 direction, const Rect& canvasRect, float distance, float alpha, bool blink)
{
    const auto unit = Mathematics::VectorExtension::NormalizeSafely(direction, {0, 1});
    // With x first, atan2 measures clockwise from straight up, while a positive turn about z goes
    // the other way, hence the minus: (1, 0) gives -90, which points right.
    ArrowRectTransform->SetLocalEuler({0, 0, -glm::degrees(std::atan2(unit.x, unit.y))});

    // Half the canvas less the margin: with a width of 1000 and a share of 0.4, the box reaches
    // 100 to each side.
    _box = Vector2(canvasRect.Width, canvasRect.Height) *
           (Vector2(0.5f) - Vector2(HorizontalOffsetPercent, VerticalOffsetPercent));
    // In a box of (100, 220), a target almost straight up with a unit.x of 0.05 puts the arrow at
    // (50, 220), on the top edge.
    GetTransform().SetLocalPosition(Vector3(glm::clamp(unit * Reach, -_box, _box), 0));

    if (Text)
    {
        Text->SetCaption(std::to_string(TruncTo<int>(distance)) + "m");

        // where the tip is not
        auto& label = RectOf(*Text);
        const auto place = label.AnchoredPosition();
        // Keeps the label's distance and changes its side: for a target above, a y of 30 becomes
        // -30.
        label.SetAnchoredPosition({place.x, std::copysign(place.y, -unit.y)});
    }
    CanvasGroup->SetAlpha(blink ? std::clamp(alpha, 0.0f, 1.0f) * Blinking(BlinkInterval) : alpha);
    Node().SetActive(true);
}

// a step further along the box, clockwise
static Vector2 NextPlace(Vector2 place, Vector2 box)
{
    // Right along the top, down, left along the bottom, up. The clamp stops each step at a corner,
    // and the next one turns: in a box of (100, 220), (98, 220) goes to (100, 220) and then to
    // (100, 216).
    const auto step = place.y >= box.y && place.x < box.x     ? Vector2(4, 0)
                      : place.x >= box.x && place.y > -box.y  ? Vector2(0, -4)
                      : place.y <= -box.y && place.x > -box.x ? Vector2(-4, 0)
                                                              : Vector2(0, 4);
    return glm::clamp(place + step, -box, box);
}

void OnScreenArrow::StandBeside(std::vector<Vector2>& others)
{
    // An arrow that cannot be seen neither moves nor takes room from others.
    if (CanvasGroup->Alpha() == 0)
        return;

    // In units between two centres. One that stands aside returns only when its own place is well clear: no flicker.
    constexpr float closest = 80, roomy = 100;
    constexpr int mostSteps = 1000;

    // UpdateArrow has just put the arrow at its own place, so the distances start from there and
    // not from where it last stood aside.
    Vector2 place = GetTransform().LocalPosition();
    auto isCloserThan = [&](float way) {
        return std::ranges::any_of(others, [&](Vector2 other) { return glm::distance(place, other) < way; });
    };
    // With a neighbour 90 away, an arrow in its own place stays, but one that already stood aside
    // still does.
    _standsAside = isCloserThan(_standsAside ? roomy : closest);
    // The lambda sees each new place. The limit on steps ends the walk when a small or crowded box
    // has no free spot.
    for (int i = 0; _standsAside && isCloserThan(roomy) && i < mostSteps; ++i)
        place = NextPlace(place, _box);

    GetTransform().SetLocalPosition(Vector3(place, 0));
    others.push_back(place);
}

void OnScreenArrow::Describe(TypeBuilder<OnScreenArrow>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(ArrowRectTransform, .Required = true),
        FIELD(Text),
        FIELD(CanvasGroup, .Required = true),
        FIELD(VerticalOffsetPercent),
        FIELD(HorizontalOffsetPercent),
        FIELD(AboveUI),
        FIELD(BlinkInterval),
    });
}

void OnScreenArrowTeammate::Initialize(Ref<Sprite> classIcon, const Color& color)
{
    _classIcon->SetSprite(classIcon);
    for (auto& marker : _colorMarkers)
        marker->SetColor(color);
}

// May dereference without a check, since Describe marks the field as required.
TeammateStatusIcon& OnScreenArrowTeammate::StatusIcon() const { return *_statusIcon; }

void OnScreenArrowTeammate::Describe(TypeBuilder<OnScreenArrowTeammate>& type)
{
    type.Define<OnScreenArrow>({
        FIELD(_colorMarkers),
        FIELD(_classIcon, .Required = true),
        FIELD(_statusIcon, .Required = true),
    });
}

}
