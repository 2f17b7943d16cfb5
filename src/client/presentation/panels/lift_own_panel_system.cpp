#include "client/presentation/panels/lift_own_panel_system.h"

#include "client/battle/hud/widgets/health_bar_view.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/graphics/image.h"

#include <algorithm>
#include <cmath>

namespace Mechanic::Battle::Impl::Client::System
{

using Lib::Engine::Canvas;
using Lib::Engine::Rect;

// units, and units per second
static constexpr float Gap = 4, Highest = 240, Speed = 500;
// so much more room must there be before it sinks, or it would tremble
static constexpr float Slack = 12;

// What can be read of another's panel, in pixels; nothing when it is off or far from the screen.
static Rect ReadableRect(const StatsPanelProxy& panel)
{
    if (!panel.HealthBar->Node().IsActiveInHierarchy() || !panel.Node().FindComponent<Canvas>()->IsOn())
        return {};
    Rect rect = RectOf(*panel.HealthBar).WorldRect();
    if (panel.ClassIcon && panel.ClassIcon->Node().IsActive())
    {
        const float left = RectOf(*panel.ClassIcon).WorldRect().X;
        rect.Width += rect.X - left;
        rect.X = left;
    }
    if (auto* name = panel.NameGO && panel.NameGO->IsActive() ? FindRect(*panel.NameGO) : nullptr)
    {
        const Rect above = name->WorldRect();
        rect.Height = above.Y + above.Height - rect.Y;
    }
    return rect;
}

void LiftOwnPanelSystem::OnUpdate()
{
    auto* own = _panels.OwnPanel();
    if (!own)
        return;
    const float step = Speed * Time().Delta;
    _lift += std::clamp(FindFreeLift(*own) - _lift, -step, step);
    auto& shown = *FindRect(*own->Root);
    if (shown.AnchoredPosition().y != _lift)
        shown.SetAnchoredPosition({0, _lift});
}

float LiftOwnPanelSystem::FindFreeLift(const StatsPanelProxy& own) const
{
    const float unit = Canvas::PixelsPerUnit();
    const float gap = (_lift > 0 ? Gap + Slack : Gap) * unit;
    const Rect bar = RectOf(*own.HealthBar).WorldRect();
    const float rest = bar.Y - FindRect(*own.Root)->AnchoredPosition().y * unit;

    // what it rises over may lead into the next one
    float bottom = rest;
    for (bool isFree = false; !isFree && bottom < rest + Highest * unit;)
    {
        isFree = true;
        _panels.IdentityToStatsMap.ForEach([&](const StatsPanelProxy& panel) {
            const Rect other = &panel == &own ? Rect() : ReadableRect(panel);
            const bool isCovered = other.Width > 0 && bar.X < other.X + other.Width + gap &&
                                   other.X < bar.X + bar.Width + gap && bottom < other.Y + other.Height &&
                                   other.Y < bottom + bar.Height + gap;
            if (!isCovered)
                return;
            bottom = other.Y + other.Height + Gap * unit;
            isFree = false;
        });
    }
    return std::min((bottom - rest) / unit, Highest);
}

}
