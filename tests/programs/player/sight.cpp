#include "tests/programs/player/sight.h"

#include "engine/base/rect_math.h"
#include "engine/base/text.h"
#include "engine/device/screen.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "engine/ui/controls/selectable.h"
#include "engine/ui/text_label.h"

#include <fmt/format.h>

#include <algorithm>

namespace Walks
{

using namespace Lib::Engine;

// A clear graphic that takes hits counts: it is how a control says where it is.
static bool IsNoticed(const PlacedGraphic& placed)
{
    constexpr float faintest = 0.02f;
    const float ownAlpha = placed.IsHidden ? 0 : placed.Shown->GetColor().A * placed.Shown->FadeColor().A;
    return placed.Alpha * (placed.TakesHits ? 1 : ownAlpha) > faintest;
}

static bool TakesAllHits(const PlacedGraphic& placed)
{
    return placed.IsHitAt({0.5f, 0.5f}) && placed.IsHitAt({Screen::Width - 0.5f, Screen::Height - 0.5f});
}

Sight::Sight()
{
    Layout::Update();
    std::vector<PlacedGraphic> graphics;
    ListGraphics(graphics);

    const auto cover = std::find_if(graphics.rbegin(), graphics.rend(), std::mem_fn(&PlacedGraphic::CoversScreen));
    if (cover != graphics.rend())
        graphics.erase(graphics.begin(), std::prev(cover.base()));
    const auto veil = std::find_if(graphics.rbegin(), graphics.rend(), TakesAllHits);

    for (auto& placed : graphics)
    {
        if (!IsNoticed(placed))
            continue;
        const bool isClipped = !AreOverlapping(RectOf(*placed.Shown).WorldRect(), placed.Clip);
        const bool isVeiled = veil != graphics.rend() && &placed < &*veil;
        Add(placed.Shown->Node(), isClipped ? Presence::Clipped : isVeiled ? Presence::Veiled : Presence::InFront);
    }
}

void Sight::Add(SceneNode& node, Presence presence)
{
    const auto before = Of(node);
    if (before >= presence)
        return;
    if (node.Parent())
        Add(*node.Parent(), presence);
    if (before == Presence::None)
        _nodes.push_back(&node);
    _presences[&node] = presence;
}

Presence Sight::Of(const SceneNode& node) const
{
    const auto found = _presences.find(&node);
    return found == _presences.end() ? Presence::None : found->second;
}

std::string Sight::TextOn(const SceneNode& node) const
{
    auto label = node.FindComponent<TextLabel>();
    return label && label->IsOn() ? PlainText(label->ShownText()) : "";
}

std::string Sight::TextIn(const SceneNode& node) const
{
    if (Of(node) < Presence::Veiled)
        return {};
    auto text = TextOn(node);
    for (auto& child : node.Children())
        text += " " + TextIn(*child);
    return PlainText(text);
}

std::string Sight::Tree() const
{
    std::string tree;
    for (auto* node : _nodes)
        if (!node->Parent())
            AddToTree(*node, 0, tree);
    return tree;
}

void Sight::AddToTree(const SceneNode& node, int depth, std::string& tree) const
{
    if (Of(node) < Presence::Veiled)
        return;

    tree += std::string(2 * depth, ' ') + node.Name();
    if (auto* rect = FindRect(node))
    {
        const auto corner = MinOf(rect->WorldRect()) / Canvas::PixelsPerUnit();
        const auto size = SizeOf(rect->WorldRect()) / Canvas::PixelsPerUnit();
        tree += fmt::format("  {:.0f} x {:.0f} at {:.0f}, {:.0f}", size.x, size.y, corner.x, corner.y);
    }
    if (const auto text = TextOn(node); !text.empty())
        tree += "  \"" + text + '"';
    if (auto control = node.FindComponent<Selectable>())
        tree += control->TakesInput() ? "  (control)" : "  (disabled)";
    tree += '\n';

    for (auto& child : node.Children())
        AddToTree(*child, depth + 1, tree);
}

std::string PlainText(std::string_view text)
{
    constexpr std::u32string_view blanks = U" \t\n\u00A0\u202F";
    constexpr std::u32string_view unseen = U"\u200B\u200D\u2060\uFFFC"; // joiners, and what stands for a sprite

    std::u32string plain;
    for (auto character : ToCharacters(text))
    {
        // a line that was broken behind a hyphen had no blank there
        if (unseen.contains(character) || (character == '\n' && plain.ends_with('-')))
            continue;
        if (!blanks.contains(character))
            plain += character;
        else if (!plain.ends_with(' '))
            plain += ' ';
    }
    return std::string(Trim(ToUtf8(plain)));
}

bool IsWithin(const SceneNode& node, const SceneNode& outer)
{
    return &node == &outer || (node.Parent() && IsWithin(*node.Parent(), outer));
}

}
