#include "tests/programs/player/control_short_cuts.h"

#include "engine/base/error.h"
#include "engine/base/rect_math.h"
#include "engine/scene/node_paths.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scrollbar.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "tests/programs/player/player.h"
#include "tests/programs/player/sight.h"
#include "tests/programs/player/target.h"

#include <fmt/format.h>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

std::map<std::string, int> clicksByPath;
std::map<std::string, std::string> notes;

std::string NumberIn(const Target& target)
{
    auto number = Sight().TextIn(target.Only());
    std::erase_if(number, [](char sign) { return sign < '0' || sign > '9'; });
    return number;
}

Button& ButtonOf(const Target& target)
{
    auto& node = target.Only();
    auto button = node.FindComponentAbove<Button>();
    if (!button)
        Fail(PathOf(node) + " is no button");
    return *button;
}

float ValueOf(const SceneNode& node)
{
    if (auto toggle = node.FindComponentAbove<Toggle>())
        return toggle->Value();
    if (auto slider = node.FindComponentAbove<Slider>())
        return slider->Value();
    if (auto scrollbar = node.FindComponentAbove<Scrollbar>())
        return scrollbar->Value();
    Fail(PathOf(node) + " has no value");
}

}

Action TapTwice(Words& words)
{
    const auto target = Target::Read(words);
    return [=, seconds = words.Number("seconds", 0, 1)](Player& player) {
        const auto place = player.Hand.AwaitReach(target);
        const double start = player.Time.Now();
        for (const double time : {0.0, seconds})
        {
            player.Wait(start + time - player.Time.Now());
            const int finger = player.Hand.FreeFinger();
            player.Hand.Press(finger, place);
            player.Hand.Release(finger);
        }
    };
}

Action WatchButton(Words& words)
{
    return [target = Target::Read(words)](Player&) {
        auto& button = ButtonOf(target);
        auto& clicks = clicksByPath[PathOf(button.Node())] = 0;
        button.OnClick().Add([&clicks] { ++clicks; });
    };
}

Action ExpectClicks(Words& words)
{
    const auto target = Target::Read(words);
    return [=, expected = words.Number("a count", 0, 1000)](Player&) {
        const auto path = PathOf(ButtonOf(target).Node());
        if (!clicksByPath.contains(path))
            Fail(path + " is not watched");
        if (clicksByPath[path] != expected)
            Fail(fmt::format("{} has had {} clicks", path, clicksByPath[path]));
    };
}

Action ExpectValue(Words& words)
{
    const auto target = Target::Read(words);
    return [=, expected = words.Number("a value", -1e6, 1e6)](Player&) {
        auto& node = target.Only();
        if (std::abs(ValueOf(node) - expected) > 0.01)
            Fail(fmt::format("{} has the value {}", PathOf(node), ValueOf(node)));
    };
}

Action NoteNumber(Words& words)
{
    const auto name = words.Name();
    return [=, target = Target::Read(words)](Player&) { notes[name] = NumberIn(target); };
}

Action ExpectNoted(Words& words)
{
    const auto name = words.Name();
    return [=, target = Target::Read(words)](Player&) {
        if (const auto number = NumberIn(target); number != notes[name])
            Fail(fmt::format("it reads {}, and {} was {}", number, name, notes[name]));
    };
}

Action SetCaption(Words& words)
{
    const auto target = Target::Read(words);
    return [=, text = words.Text()](Player& player) {
        auto& node = target.Only();
        auto label = node.FindComponentBelow<TextLabel>();
        if (!label)
            Fail(PathOf(node) + " has no label");
        label->SetCaption(text);
        player.Settle();
    };
}

Action Cover(Words& words)
{
    return [target = Target::Read(words)](Player& player) {
        auto& covered = target.Only();
        auto& panel = MakeNode("ClearPanel", &covered.FindComponentAbove<Canvas>()->Node());
        auto& image = *panel.AddComponent<Image>();
        image.SetColor({0, 0, 0, 0});
        image.SetTakesHits(true);

        const auto area = FindRect(covered)->WorldRect();
        auto& rect = RectOf(image);
        rect.SetAnchorMin({0.5f, 0.5f});
        rect.SetAnchorMax({0.5f, 0.5f});
        rect.SetSizeDelta(SizeOf(area) / Canvas::PixelsPerUnit());
        rect.SetPosition({CenterOf(area), 0});
        player.Settle();
    };
}

Action SpoilButton(Words& words)
{
    return [target = Target::Read(words)](Player&) {
        ButtonOf(target).OnClick().Add([] { throw InvalidOperationError("This button is spoilt."); });
    };
}

}
