/*
 * Reads what a line of a walk points at and finds the scene nodes that it means at the moment of
 * asking. Reading settles on a place, a text or a path, each with an optional scope behind "in",
 * which is a whole target again. Searching starts from the nodes of a Sight, narrows them by
 * presence and scope, then by text or path, and last by veil and index. FindOnly, Only and Point
 * build on that search and accept nothing but a single node.
 */
#include "tests/programs/player/target.h"

#include "engine/base/error.h"
#include "engine/base/rect_math.h"
#include "engine/base/text.h"
#include "engine/device/screen.h"
#include "engine/scene/node_paths.h"
#include "engine/ui/canvas/graphic.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine_support/localization/localization_manager.h"
#include "tests/programs/player/walk.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <ranges>

namespace Walks
{

using namespace Lib::Engine;
using Nodes = std::vector<SceneNode*>;

namespace
{

// Puts `by` in place of each span from an opening to the next closing character, both included:
// "<b>Hi</b>" without its tags is "Hi". The search starts anew after each change, so `by` must not
// hold such a span itself, or the loop wouldn't end.
std::string Replaced(std::string text, char opening, char closing, std::string_view by)
{
    for (std::size_t from, to; (to = text.find(closing, from = text.find(opening))) != std::string::npos;)
        text.replace(from, to + 1 - from, by);
    return text;
}

Rect AreaOf(const SceneNode& node) { return FindRect(node) ? FindRect(node)->WorldRect() : Rect{}; }

// A list's rows are recycled, so their order among their siblings means nothing.
void SortRows(Nodes& nodes)
{
    auto listOf = [](SceneNode* node) { return node->FindComponentAbove<ScrollView>().Get(); };
    // Sorts only if all nodes lie in the same scroll view. The key is the negated top edge and
    // then the left one, so higher rows come first. Rounding joins tops that differ by a fraction:
    // 300.2 and 299.9 are one row, read from left to right.
    if (std::ranges::all_of(nodes, [&](auto* node) { return listOf(node) && listOf(node) == listOf(nodes.front()); }))
        std::ranges::stable_sort(
            nodes, {}, [](auto* node) { return std::pair(-std::round(MaxOf(AreaOf(*node)).y), AreaOf(*node).X); });
}

// Veiled nodes go before the index is applied, so it counts only those that remain. If all are
// veiled they stay, and an index past the end gives no node.
Nodes Chosen(Nodes nodes, const Sight& sight, std::optional<std::size_t> index)
{
    if (std::ranges::any_of(nodes, [&](auto* node) { return sight.Of(*node) == Presence::InFront; }))
        std::erase_if(nodes, [&](auto* node) { return sight.Of(*node) == Presence::Veiled; });
    if (!index)
        return nodes;
    SortRows(nodes);
    return *index < nodes.size() ? Nodes{nodes[*index]} : Nodes();
}

bool IsBelowAny(const SceneNode& node, const Nodes& outer)
{
    // A node doesn't count as lying below itself.
    return std::ranges::any_of(outer, [&](auto* other) { return other != &node && IsWithin(node, *other); });
}

}

bool TextPattern::IsNextIn(const Words& words) { return words.IsAtText() || words.Peek().contains("{{"); }

TextPattern TextPattern::Read(Words& words)
{
    TextPattern pattern;
    pattern._isKey = words.Peek().contains("{{");
    pattern._written = pattern._isKey ? words.Word("a key") : words.Text();
    if (pattern._isKey && !pattern._written.contains("}}"))
        throw FormatError("a key needs }} behind it, unlike " + pattern._written);
    return pattern;
}

std::string TextPattern::Resolved() const
{
    auto& localization = Lib::Localization::LocalizationManager::Instance();
    // Until the localization is ready, a key is looked for as it is written. Afterwards tags
    // vanish and parameters become wildcards: a text like "<b>Level {0}</b>" turns into "Level *".
    if (!_isKey || !localization.IsReady())
        return PlainText(_written);
    const auto text = Replaced(localization.LocalizeTextWithParams(_written, true), '<', '>', "");
    return PlainText(Replaced(Replaced(text, '[', ']', "*"), '{', '}', "*"));
}

bool TextPattern::Fits(const std::string& text, const std::string& resolved)
{
    return Matches(text, resolved) || Matches(text, ToUpper(resolved));
}

Target::PathStep Target::ReadStep(std::string_view written)
{
    const auto bracket = written.find('[');
    if (bracket == std::string_view::npos)
        return {std::string(written), std::nullopt};
    // For "Tile[2]" the bracket is at 4 and the size is 7, so one character from 5 on is parsed.
    // For "Tile[" the length wraps around to the largest value, which substr allows, and the
    // missing bracket is refused below.
    const auto index = TryParseInt<std::uint32_t>(written.substr(bracket + 1, written.size() - bracket - 2));
    if (!index || !written.ends_with(']'))
        throw FormatError(fmt::format("expected an index like [2] in \"{}\"", written));
    return {std::string(written.substr(0, bracket)), *index};
}

Target Target::Read(Words& words)
{
    Target target;
    if (words.Take("at"))
    {
        const auto x = words.Number("a part of the width", 0, 1);
        target._place = Vector2(x, words.Number("a part of the height", 0, 1));
    }
    else if (words.IsAtText())
    {
        target._text = TextPattern::Read(words);
        // A closing quote ends its word, so the index of "Buy"[2] arrives as a word of its own.
        if (words.Peek().starts_with('['))
            target._textIndex = ReadStep(words.Word("an index")).Index;
    }
    else if (TextPattern::IsNextIn(words))
    {
        // Here the index is part of the same word. It is split off first, and the bare key is read
        // as a line of its own.
        const auto step = ReadStep(words.Word("a key"));
        Words key(step.Name);
        target._text = TextPattern::Read(key);
        target._textIndex = step.Index;
    }
    else
    {
        const auto path = words.Word("a target");
        for (auto step : Split(path, '/'))
            if (target._path.emplace_back(ReadStep(step)).Name.empty())
                throw FormatError("a step of \"" + path + "\" has no name");
    }

    // The scope reads its own "in", so in "A in B in C" the scope of A is "B in C".
    if (words.Take("in"))
        target._scope = std::make_shared<Target>(Read(words));
    return target;
}

Nodes Target::Find(const Sight& sight, Presence least) const
{
    if (!_place)
        return _text ? FindByText(sight, least) : FindByPath(sight, least);

    std::string obstacle;
    const auto point = Point(sight, obstacle);
    const auto hit = point ? TopmostHit(*point) : nullptr;
    return hit ? Nodes{&hit->Node()} : Nodes();
}

Nodes Target::Candidates(const Sight& sight, Presence least) const
{
    const auto scopes = _scope ? _scope->Find(sight, least) : Nodes();
    auto nodes = sight.Nodes();
    std::erase_if(nodes, [&](auto* node) {
        auto holdsIt = [&](auto* scope) { return IsWithin(*node, *scope); };
        // A scope that finds nothing leaves no candidates, rather than lifting the restriction.
        return sight.Of(*node) < least || (_scope && std::ranges::none_of(scopes, holdsIt));
    });
    return nodes;
}

Nodes Target::FindByText(const Sight& sight, Presence least) const
{
    const auto wanted = _text->Resolved();
    auto nodes = Candidates(sight, least);
    std::erase_if(nodes, [&](auto* node) {
        const auto text = sight.TextOn(*node);
        // Nodes without text are dropped first, since the pattern "*" would fit them too.
        return text.empty() || !TextPattern::Fits(text, wanted);
    });
    return Chosen(std::move(nodes), sight, _textIndex);
}

// As in blueprints, a step is looked for among the children, and then among all descendants.
Nodes Target::FindByPath(const Sight& sight, Presence least) const
{
    const auto candidates = Candidates(sight, least);
    Nodes found;
    // Each step replaces `found` by the matching nodes beneath it. For Header/Back these are first
    // all nodes named Header, then those named Back below one of them. A single direct child is
    // enough to discard all deeper matches, even those under another Header.
    for (auto& step : _path)
    {
        const bool isFirst = &step == &_path.front();
        Nodes children, descendants;
        for (auto* node : candidates)
        {
            if (node->Name() != step.Name || (!isFirst && !IsBelowAny(*node, found)))
                continue;
            descendants.push_back(node);
            if (std::ranges::find(found, node->Parent().Get()) != found.end())
                children.push_back(node);
        }
        found = Chosen(children.empty() ? descendants : children, sight, step.Index);
    }
    return found;
}

SceneNode* Target::FindOnly(const Sight& sight, std::string& obstacle, Presence least) const
{
    constexpr int mostNamed = 6;

    const auto nodes = Find(sight, least);
    if (nodes.size() == 1)
        return nodes.front();
    // The count is of all nodes, though only the first few are listed.
    obstacle = nodes.empty() ? "it is not to be seen" : fmt::format("it may mean {} nodes:", nodes.size());
    for (auto* node : nodes | std::views::take(mostNamed))
        obstacle += "\n    " + PathOf(*node);
    return nullptr;
}

SceneNode& Target::Only(const Sight& sight) const
{
    std::string obstacle;
    auto* node = FindOnly(sight, obstacle);
    if (!node)
        Fail(obstacle);
    return *node;
}

std::optional<Vector2> Target::Point(const Sight& sight, std::string& obstacle) const
{
    Rect area{0, 0, Screen::Width, Screen::Height};
    // A place is measured within its scope, or on the whole screen without one. Any other target
    // is measured by its own node, at the centre. For "at 1 0.5 in Slider" with a slider from 100
    // to 300, x would be 300 and is held at 299.99.
    if (auto* named = _place ? _scope.get() : this)
    {
        auto* node = named->FindOnly(sight, obstacle);
        if (!node)
            return std::nullopt;
        area = AreaOf(*node);
    }

    // the right and the upper edge belong to the neighbours
    return glm::min(MinOf(area) + SizeOf(area) * _place.value_or(Vector2(0.5f)), MaxOf(area) - 0.01f);
}

}
