/*
 * Measures the graphics on the screen and reports what a player would find wrong with them.
 * CheckPicture builds a PictureCheck and runs it once: it updates the layout, lists the graphics,
 * drops those under the topmost one that blocks the screen, and then looks at graphics, labels,
 * overlaps and controls. The first pass also gathers the letters of the labels, which the overlap
 * check compares afterwards. Each fault becomes a Finding with its area in pixels, and
 * FrameFindings can draw these areas into a picture taken by ScreenPicture.
 */
#include "tests/support/picture_checks.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/content_loads.h"
#include "engine/base/numbers.h"
#include "engine/base/rect_math.h"
#include "engine/device/screen.h"
#include "engine/render/graphics.h"
#include "engine/scene/node_paths.h"
#include "engine/scene/scene_instance.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/enabled_parts.h"
#include "engine/ui/canvas/masks.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/selectable.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/raw_image.h"
#include "engine/ui/text_label.h"
#include "engine/ui/unchecked.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <regex>

namespace Lib::Engine
{

namespace
{

// in units
constexpr float leastHitSide = 88;
constexpr float leastLetters = 22;
constexpr float mostOverlap = 4;
constexpr float leeway = 1; // for rounding to pixels

// The limits above are in units but world rects are in pixels. At 2 pixels per unit the least hit
// side of 88 becomes 176 pixels.
float Pixels(float units) { return units * Canvas::PixelsPerUnit(); }
float ShorterSide(const Rect& area) { return std::min(area.Width, area.Height); }

// Two opposite corners suffice, as both rects stand upright. The outer one grows by the leeway
// first, so an edge that sticks out by a fraction of a unit is no fault.
bool Holds(const Rect& outer, const Rect& inner)
{
    const auto wide = Widened(outer, Pixels(leeway));
    return IsInside(MinOf(inner), wide) && IsInside(MaxOf(inner), wide);
}

// Lists of all kinds are what takes the wheel.
bool IsInList(const SceneNode& node) { return node.Parent() && node.Parent()->FindComponentAbove<IWheelHandler>(); }
bool IsExempt(const SceneNode& node) { return bool(node.FindComponentAbove<Unchecked>()); }

// The masks above a node but those of lists, which are there to cut.
std::vector<const SceneNode*> MasksAbove(const SceneNode& node)
{
    // Runs from the nearest mask outwards; CheckCuts relies on that order to name the innermost
    // one.
    std::vector<const SceneNode*> masks;
    for (auto* at = &node; at->Parent(); at = at->Parent().Get())
    {
        // A canvas with its own sorting ends the walk. A mask on the canvas's own node still
        // counts, as it was added one step earlier, when that node was the parent.
        if (auto canvas = at->FindComponent<Canvas>(); canvas && canvas->OverridesSorting)
            break;
        auto* parent = at->Parent().Get();
        auto list = parent->FindComponentAbove<IWheelHandler>().As<Component>();
        auto plain = list.As<ScrollView>();
        // The mask of a list may sit on the list's node itself, on the viewport that a ScrollView
        // names, or, for other lists, on a direct child of the list. A mask deeper inside a list
        // is an ordinary one and is kept.
        const bool isViewport = list && (&list->Node() == parent || (plain ? &plain->Viewport().Node() == parent
                                                                           : parent->Parent() == &list->Node()));
        if (!isViewport && (FindEnabled<RectMask>(*parent) || FindEnabled<Mask>(*parent)))
            masks.push_back(parent);
    }
    return masks;
}

// One mask that doesn't touch the area is enough. Without masks the answer is false.
bool IsMaskedAway(const SceneNode& node, const Rect& area)
{
    return std::ranges::any_of(MasksAbove(node),
                               [&](auto* mask) { return !AreOverlapping(FindRect(*mask)->WorldRect(), area); });
}

// Copies don't know their template, but bear its name: it is the outermost one that has the node.
std::string FileOf(const SceneNode& node)
{
    // Begins with the scene's own file and climbs from the node to its root. Each loaded blueprint
    // whose root has the name of the current ancestor, and which has the same path below it,
    // replaces the earlier answer, so the last match is the outermost.
    auto& store = Catalogue::Files().Store();
    std::string found =
        node.Scene() && store.Files().Find(node.Scene()->Address()) ? node.Scene()->Address() + ".scene" : "";
    for (auto* top = &node; top; top = top->Parent().Get())
        for (auto& file : store.Files().Files())
        {
            auto* loaded = file.Kind == ContentKind::Blueprint ? store.Find(file.Address) : nullptr;
            auto* root = loaded ? dynamic_cast<SceneNode*>(loaded->MainObject()) : nullptr;
            if (root && root->Name() == top->Name() && !FindNodes(*root, PathOf(node, top)).empty())
                found = file.Path();
        }
    return found;
}

// The factors multiply: three values of 0.5 leave 0.125.
float AlphaOf(const PlacedGraphic& placed)
{
    return placed.IsHidden ? 0 : placed.Alpha * placed.Shown->GetColor().A * placed.Shown->FadeColor().A;
}

// Graphics that have all but faded out are left alone, and hidden ones too, since their alpha is
// 0.
bool IsSeen(const PlacedGraphic& placed) { return AlphaOf(placed) > 0.02f; }

// The second way asks for no alpha, so an invisible graphic that catches every press also blocks
// what lies below it. Its hit area counts only as far as its clip leaves it.
bool BlocksScreen(const PlacedGraphic& placed)
{
    return placed.CoversScreen() ||
           (placed.TakesHits && Holds(OverlapOf(placed.HitArea(), placed.Clip), {0, 0, Screen::Width, Screen::Height}));
}

// The control that a press on this node goes to.
Selectable* ControlAt(const SceneNode& node) { return node.FindComponentAbove<Selectable>().Get(); }

// Good for one run, as Run moves the findings out. Letters refer to graphics by index, so nothing
// may be added to or taken from the graphics once labels are being checked.
class PictureCheck
{
public:
    std::vector<Finding> Run()
    {
        // Must come before the graphics are listed, as all checks read the rects that the layout
        // sets.
        Layout::Update();
        ListGraphics(_graphics);
        // Searches from the back, where the topmost graphics are. The base of a reverse iterator
        // lies one past its element, hence the step back: with the blocker at index 2 of five,
        // indices 0 and 1 go and the blocker stays to be checked itself.
        const auto blocker = std::find_if(_graphics.rbegin(), _graphics.rend(), BlocksScreen);
        if (blocker != _graphics.rend())
            _graphics.erase(_graphics.begin(), std::prev(blocker.base()));

        for (std::size_t i = 0; i < _graphics.size(); ++i)
        {
            if (!IsSeen(_graphics[i]))
                continue;
            CheckEmptiness(_graphics[i]);
            if (auto* label = dynamic_cast<TextLabel*>(_graphics[i].Shown); label && !label->Caption().empty())
                CheckLabel(*label, i);
        }
        CheckOverlaps();
        CheckControls();
        return std::move(_findings);
    }

private:
    struct Letters
    {
        TextLabel* Label;
        Rect Area;         // what masks and screen leave
        std::size_t Index; // among the graphics
    };

    // The search through the files runs only for faults, so a clean screen doesn't pay for it.
    void Add(const char* kind, const SceneNode& node, const Rect& area, std::string reason)
    {
        _findings.push_back({kind, PathOf(node), FileOf(node), std::move(reason), area});
    }

    void CheckEmptiness(const PlacedGraphic& placed)
    {
        auto& graphic = *placed.Shown;
        const auto size = RectOf(graphic).Size();
        const auto area = RectOf(graphic).WorldRect();
        // Written as a negation so that NaN is caught too, for which every comparison is false. A
        // size of 0 passes, -3 doesn't. It comes before the clip test, so such a graphic is
        // reported wherever it lies.
        if (!(size.x >= 0 && size.y >= 0))
            return Add("empty", graphic.Node(), area, fmt::format("its size is {} x {}", size.x, size.y));
        if (!AreOverlapping(area, placed.Clip) || graphic.GetMaterial())
            return;

        auto* image = dynamic_cast<Image*>(&graphic);
        auto* raw = dynamic_cast<RawImage*>(&graphic);
        // Only pure white counts as forgotten: a tinted image without sprite is a plain coloured
        // area, and a mesh effect may change the look.
        const bool isWhite = graphic.GetColor() == Color::White() && !graphic.Node().FindComponent<IMeshEffect>();
        if (image && isWhite && !image->GetSprite() && !image->OverrideSprite())
            Add("empty", graphic.Node(), area, "a white image without sprite");
        if (raw && !raw->GetTexture())
            Add("empty", graphic.Node(), area, "a raw image without texture");
    }

    void CheckLabel(TextLabel& label, std::size_t index)
    {
        auto& node = label.Node();
        // Taken from the letters and not from the label's rect, so a wide box with a short text is
        // judged by the text alone.
        const auto letters = RectAround(label.LetterBounds(), label.GetTransform().ToWorld());
        CheckIsOnScreen(node, letters);
        if (!AreOverlapping(letters, _graphics[index].Clip))
            return;

        // Keeps only the part inside the clip, so text that is scrolled or masked away can't
        // overlap anything. Exempt labels stay out of the overlap check but still go through those
        // below.
        if (!IsExempt(node))
            _letters.push_back({&label, OverlapOf(letters, _graphics[index].Clip), index});
        CheckCuts(label, letters);
        if (label.IsRich())
            CheckRawText(label, letters);
        // Back from pixels to units, with the scale's sign dropped for mirrored labels. A shown
        // size of 40 at scale 1 and 2 pixels per unit gives 20, which is below 22 and reported.
        const float size = label.ShownSize() * std::abs(label.GetTransform().Scale().y) / Pixels(1);
        if (size < leastLetters - 0.1f)
            Add("too small", node, letters, fmt::format("its letters have size {:.0f}", size));
    }

    // Reports at most two faults: one of the text within its own box, where a cut hides a broken
    // word, and one for the nearest mask that cuts it. Leave to be cut covers only the first. The
    // letters must come in unclipped, or the masks could hardly be seen to cut them.
    void CheckCuts(TextLabel& label, const Rect& letters)
    {
        auto cut = [&](const std::string& how) {
            Add("cut text", label.Node(), letters, fmt::format("{:?} {}", label.ShownText(), how));
        };
        if (label.IsCut() && !label.MayCut())
            cut("doesn't fit");
        else if (label.HasBrokenWord() && !label.MayCut())
            cut("has a broken word");
        for (auto* mask : MasksAbove(label.Node()))
            if (!Holds(FindRect(*mask)->WorldRect(), letters))
                return cut("is cut by the mask " + mask->Name());
    }

    void CheckRawText(TextLabel& label, const Rect& letters)
    {
        // Finds doubled braces, numbered places such as {0}, keys in capitals such as
        // [SHOP_TITLE], and tags such as <b> or </color>. A single letter in brackets, as in [A],
        // is allowed. Static, as building a regex is slow.
        static const std::regex leftOver(R"(\{\{|\{[0-9]|\[[A-Z][A-Z_0-9]+\]|</?[a-z][^<>]*>)");
        // Needs a name of its own, because the match points into this string.
        const auto text = label.ShownText();
        if (std::smatch found; std::regex_search(text, found, leftOver))
            Add("raw", label.Node(), letters, fmt::format("{:?} shows {}", text, found.str()));
        else if (label.HasBox())
            Add("raw", label.Node(), letters, fmt::format("{:?} has a character that no font has", text));
    }

    // Content of a list may reach out, since it can be scrolled into view.
    void CheckIsOnScreen(const SceneNode& node, const Rect& area)
    {
        if (!Holds(Screen::SafeArea(), area) && !IsInList(node) && !IsExempt(node) && !IsMaskedAway(node, area))
            Add("off screen", node, area, "it reaches out of the safe area");
    }

    void CheckOverlaps()
    {
        // Letters were gathered in drawing order, so the inner loop sees each pair once, with the
        // lower label first. The fault goes to the upper one.
        for (auto upper = _letters.begin(); upper != _letters.end(); ++upper)
            for (auto lower = _letters.begin(); lower != upper; ++lower)
            {
                const auto common = OverlapOf(lower->Area, upper->Area);
                // The shorter side decides: a common strip of 100 x 3 units passes, a patch of 5 x
                // 5 doesn't.
                if (ShorterSide(common) > Pixels(mostOverlap) && !HasPanelBetween(*lower, *upper, common))
                    Add("overlap", upper->Label->Node(), common,
                        "its letters cross those of " + PathOf(lower->Label->Node()));
            }
    }

    // Looks at the graphics strictly between both labels, so the lower index must be the smaller
    // one. A single panel has to be more than half opaque and hold the whole common area; two that
    // share it don't count.
    bool HasPanelBetween(const Letters& lower, const Letters& upper, const Rect& area) const
    {
        return std::any_of(&_graphics[lower.Index + 1], &_graphics[upper.Index], [&](const PlacedGraphic& placed) {
            return !dynamic_cast<TextLabel*>(placed.Shown) && AlphaOf(placed) > 0.5f &&
                   Holds(OverlapOf(RectOf(*placed.Shown).WorldRect(), placed.Clip), area);
        });
    }

    void CheckControls()
    {
        struct Control
        {
            Selectable* Found;
            Rect HitArea;
            bool IsSeen = false;
        };
        std::vector<Control> controls;
        for (auto& placed : _graphics)
        {
            // Asks for the placed alpha and not for AlphaOf, so a hit area with a clear colour
            // still belongs to its control.
            auto* found = placed.TakesHits && placed.Alpha > 0 ? ControlAt(placed.Shown->Node()) : nullptr;
            if (!found || !found->TakesInput())
                continue;
            auto known = std::ranges::find(controls, found, &Control::Found);
            // A control may have several graphics that take hits. Their areas are joined into one,
            // and it counts as seen if at least one of them reaches into its clip.
            auto& control = known != controls.end() ? *known : controls.emplace_back(found, placed.HitArea());
            control.HitArea = RectAround(control.HitArea, placed.HitArea());
            control.IsSeen |= AreOverlapping(placed.HitArea(), placed.Clip);
        }
        for (auto& [found, hitArea, isSeen] : controls)
        {
            // a veil that closes its window reaches under the notch
            if (!Holds(hitArea, {0, 0, Screen::Width, Screen::Height}))
                CheckControl(*found, hitArea, isSeen);
        }
    }

    void CheckControl(Selectable& control, const Rect& hitArea, bool isSeen)
    {
        auto& node = control.Node();
        const auto area = RectOf(control).WorldRect();
        CheckIsOnScreen(node, area);
        if (!isSeen)
            return;
        // Half a unit of slack fits the rounding in the message: 87.6 passes, while 87.4 is
        // reported as 87.
        if (ShorterSide(hitArea) < Pixels(leastHitSide - leeway / 2))
            Add("too small", node, hitArea,
                fmt::format("its hit area is {:.0f} x {:.0f}", hitArea.Width / Pixels(1), hitArea.Height / Pixels(1)));

        // A hit on a child of the control is fine, since ControlAt leads from it back to the
        // control. Nothing hit at the centre is no fault here.
        auto hit = TopmostHit(CenterOf(area));
        if (hit && ControlAt(hit->Node()) != &control && !IsInList(node) && !IsExempt(node) && !IsExempt(hit->Node()))
            Add("covered", node, area, "its centre hits " + PathOf(hit->Node()));
    }

    std::vector<PlacedGraphic> _graphics;
    std::vector<Letters> _letters;
    std::vector<Finding> _findings;
};

}

// Gives "raw: Title (Shop.scene): reason", or "raw: Title: reason" without a file.
std::string Finding::Text() const
{
    return fmt::format("{}: {}{}: {}", Kind, Node, File.empty() ? "" : " (" + File + ")", Reason);
}

std::vector<Finding> CheckPicture() { return PictureCheck().Run(); }

PngPicture ScreenPicture()
{
    const auto pixels = ReadScreen();
    // The bytes are copied as they are, so ReadScreen has to deliver exactly width times height
    // pixels for the picture to be whole.
    PngPicture picture{RoundTo<int>(Screen::Width), RoundTo<int>(Screen::Height),
                       std::vector<std::uint8_t>(pixels.size() * sizeof(Color32))};
    std::memcpy(picture.Pixels.data(), pixels.data(), picture.Pixels.size());
    return picture;
}

void FrameFindings(PngPicture& picture, const std::vector<Finding>& findings)
{
    constexpr int thickness = 4;
    constexpr Color32 red{255, 0, 0, 255};

    // what lies outside is framed at the rim
    auto within = [](float value, int side) { return RoundTo<int>(std::fmin(std::fmax(value, 0.0f), float(side))); };
    for (auto& finding : findings)
    {
        auto& area = finding.Area;
        // The limits keep at least one thickness of frame inside the picture: an area far to the
        // left gets columns 0 to 3, one far to the right the last four. A NaN becomes 0, as fmax
        // prefers the number.
        const int left = within(area.X - thickness, picture.Width - thickness);
        const int right = std::max(within(area.X + area.Width + thickness, picture.Width), thickness);
        const int bottom = within(area.Y - thickness, picture.Height - thickness);
        const int top = std::max(within(area.Y + area.Height + thickness, picture.Height), thickness);
        // Paints where the nearest side is less than 4 pixels away. For an area from x 10 with
        // width 20 the frame spans 6 to 33: columns 6 to 9 and 30 to 33 are red, and the area
        // itself stays free.
        for (int y = bottom; y < top; ++y)
            for (int x = left; x < right; ++x)
                if (std::min({x - left, right - 1 - x, y - bottom, top - 1 - y}) < thickness)
                    std::memcpy(&picture.Pixels[(std::size_t(y) * picture.Width + x) * sizeof red], &red, sizeof red);
    }
}

}
