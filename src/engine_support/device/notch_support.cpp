/*
 * Keeps interface parts clear of screen areas outside the safe area. The larger inset of two
 * opposite sides is used for both, so the layout stays centred. NotchSupport applies it to its
 * RectTransform in one of four ways: two act in OnCreated, the two stretching ones in OnStarted.
 * The layout group variant widens the padding instead.
 */
#include "engine_support/device/notch_support.h"

#include "core/logging/debug_logger.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/device/screen.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/layout/line_layout_group.h"

#include <algorithm>
#include <cmath>

namespace Lib::Engine::NotchSupport
{

static float WithMargin(float nearInset, float farInset)
{
    auto inset = std::max(nearInset, farInset);
    // The extra 10 pixels are added only where something is covered; a full-screen safe area keeps
    // its 0.
    return inset > 0 ? inset + 10 : inset;
}

Vector2 GetMaxOffsetsFromSides()
{
    auto safe = Screen::SafeArea();
    // With a screen 2400 wide and a safe area from 80 to 2400, the insets are 80 and 0, so x
    // becomes 90.
    return {WithMargin(safe.X, Screen::Width - (safe.X + safe.Width)),
            WithMargin(safe.Y, Screen::Height - (safe.Y + safe.Height))};
}

Rect GetReliableSafeZone()
{
    auto offsets = GetMaxOffsetsFromSides();
    // In that example the zone starts at 90 and is 2220 wide.
    return {offsets.x, offsets.y, Screen::Width - 2 * offsets.x, Screen::Height - 2 * offsets.y};
}

static void SetWorldX(Transform& transform, float x)
{
    auto position = transform.Position();
    position.x = x;
    transform.SetPosition(position);
}

void NotchSupport::OnCreated()
{
    _rectTransform = Node().FindComponent<RectTransform>();
    if (!_rectTransform)
        return;

    switch (_mode)
    {
    case Mode::SetAnchors:
    {
        // before there is a screen no part of it is covered
        auto zone = GetReliableSafeZone();
        // Avoids dividing by zero. For the zone above the anchors are 90 / 2400 = 0.0375 and 2310
        // / 2400 = 0.9625; the vertical ones always span the full height.
        auto width = Screen::Width > 0 ? Screen::Width : 1;
        _rectTransform->SetAnchorMin({zone.X / width, 0});
        _rectTransform->SetAnchorMax({Screen::Width > 0 ? (zone.X + zone.Width) / width : 1, 1});
        break;
    }
    case Mode::OffsetPosition:
    {
        auto offset = GetMaxOffsetsFromSides().x;
        // World x is compared with screen pixels here. Should the two limits cross, the right one
        // wins.
        auto x = std::min(std::max(_rectTransform->Position().x, offset), Screen::Width - offset);
        SetWorldX(*_rectTransform, x);
        break;
    }
    // These wait for OnStarted.
    case Mode::StretchToLeftSide:
    case Mode::StretchToRightSide:
        break;
    // Catches a number that is none of the four modes.
    default:
        LogWrongMode();
    }
}

void NotchSupport::OnStarted()
{
    if (!_rectTransform)
        return;

    switch (_mode)
    {
    case Mode::SetAnchors:
    case Mode::OffsetPosition:
        break;
    case Mode::StretchToLeftSide:
        Stretch(0);
        break;
    case Mode::StretchToRightSide:
        Stretch(Screen::Width);
        break;
    default:
        LogWrongMode();
    }
}

// Widens the part by the offset and moves it to the screen's edge: a size delta of 300 with an
// offset of 90 becomes 390.
void NotchSupport::Stretch(float worldX)
{
    auto size = _rectTransform->SizeDelta();
    size.x += GetMaxOffsetsFromSides().x;
    _rectTransform->SetSizeDelta(size);
    SetWorldX(*_rectTransform, worldX);
}

void NotchSupport::LogWrongMode() const
{
    Logging::DebugLogger::LogError("NotchSupport", Format("Found not supported mode {0}", static_cast<int>(_mode)));
}

void NotchSupportHorizontalLayoutGroup::OnCreated()
{
    auto group = Node().FindComponent<HorizontalLayoutGroup>();
    // Rounded up, so that whole-number padding never falls short: 90.2 becomes 91. It is added to
    // the padding the group already has.
    auto offset = TruncTo<int>(std::ceil(GetMaxOffsetsFromSides().x));
    auto padding = group->Padding();
    padding.Left += offset;
    padding.Right += offset;
    group->SetPadding(padding);
}

void Describe(EnumBuilder<NotchSupport::Mode>& values)
{
    values.Define({VALUE(SetAnchors), VALUE(OffsetPosition), VALUE(StretchToLeftSide), VALUE(StretchToRightSide)});
}

void NotchSupportHorizontalLayoutGroup::Describe(TypeBuilder<NotchSupportHorizontalLayoutGroup>& type)
{
    type.Define<SceneBehaviour>({});
}

void NotchSupport::Describe(TypeBuilder<NotchSupport>& type) { type.Define<SceneBehaviour>({FIELD(_mode)}); }

}
