#include "tests/programs/player/commands.h"

#include "engine/base/error.h"
#include "engine/base/nearest_names.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/input/input.h"
#include "engine/scene/node_paths.h"
#include "engine/ui/controls/selectable.h"
#include "tests/programs/player/pictures.h"
#include "tests/programs/player/player.h"
#include "tests/programs/player/reveal.h"
#include "tests/programs/player/servers.h"
#include "tests/programs/player/target.h"

#include <fmt/format.h>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

// in seconds
constexpr double longestTime = 7200;
constexpr double usualWait = 10;
constexpr double usualDrag = 0.3;
constexpr double moveTime = 0.1;

double ReadSeconds(Words& words, double otherwise)
{
    return words.NumberIfAny("seconds", 0, longestTime).value_or(otherwise);
}

int ReadPixels(Words& words, int least) { return RoundTo<int>(words.Number("pixels", least, Client::LargestSide)); }
int ReadFinger(Words& words) { return RoundTo<int>(words.NumberIfAny("a finger", 1, Input::MostTouches).value_or(1)); }

Vector2 ReadWay(Words& words)
{
    constexpr double longest = 100'000;
    const auto x = words.Number("units", -longest, longest);
    return Vector2(x, words.Number("units", -longest, longest));
}

Action Open(Words& words)
{
    return [address = words.Word("an address")](Player& player) {
        player.Client.Open(address);
        player.NoteOpening();
    };
}

Action Start(Words& words)
{
    return [switches = words.RemainingWords()](Player& player) {
        if (!player.Setting.Trouble.empty())
            ChangeLine(player, "calm");
        player.Client.Boot(switches);
        player.NoteOpening();
    };
}

Action Restart(Words&)
{
    return [](Player& player) { player.Restart(Player::Farewell::Quit); };
}

Action Meta(Words& words)
{
    auto isAtName = [&] { return !words.IsAtEnd() && !words.Peek().starts_with('-'); };
    const auto fixture = isAtName() ? FixtureFile(words.Word("a fixture")) : "";
    const auto guid =
        isAtName() ? DeviceGuidOf(fixture, words.IsAtText() ? words.Text() : words.Word("an account")) : "";
    return [=, switches = words.RemainingWords()](Player& player) {
        if (!guid.empty())
        {
            player.Setting.DeviceGuid = guid;
            player.Client.FollowAccount();
        }
        StartMetaServer(player, fixture, switches);
    };
}

Action Battle(Words& words)
{
    return [switches = words.RemainingWords()](Player& player) { StartBattleServer(player, switches); };
}

Action Line(Words& words)
{
    return [trouble = words.RemainderAsWritten()](Player& player) { ChangeLine(player, trouble); };
}

Action Run(Words& words)
{
    const auto name = words.Name();
    if (name == "client")
        throw FormatError("the name \"client\" is taken");
    return [name, command = words.RemainderAsWritten()](Player& player) {
        player.Programs.Start(name, {"sh", "-c", command});
    };
}

Action Stop(Words& words)
{
    return [name = words.Name()](Player& player) { StopProgram(player, name); };
}

Action Size(Words& words)
{
    const int width = ReadPixels(words, 1);
    return [width, height = ReadPixels(words, 1)](Player& player) {
        player.Setting.Width = width;
        player.Setting.Height = height;
        player.Client.FollowScreen();
        player.Settle();
    };
}

Action Notch(Words& words)
{
    return [depth = ReadPixels(words, 0)](Player& player) {
        player.Setting.Notch = depth;
        player.Client.FollowScreen();
        player.Settle();
    };
}

Action Mouse(Words&)
{
    return [](Player& player) { player.Setting.UsesMouse = true; };
}

Action Language(Words& words)
{
    return [name = KnownLanguage(words.Word("a language"))](Player& player) {
        player.Setting.Language = name;
        player.Client.FollowLanguage();
        player.Settle();
    };
}

Action Calendar(Words& words)
{
    constexpr std::string_view units = "smhd";
    constexpr std::int64_t secondsOf[] = {1, 60, 3600, 86400};
    const std::string expected = "a shift like +2d, +25h, -10m or +30s";

    const auto written = words.Word(expected);
    const auto unit = units.find(written.back());
    const auto count = TryParseInt<std::int16_t>(written.substr(0, written.size() - 1));
    if (!count || unit == std::string_view::npos || (written[0] != '+' && written[0] != '-'))
        throw FormatError(fmt::format("expected {}, not \"{}\"", expected, written));
    return [seconds = *count * secondsOf[unit]](Player& player) { MoveCalendar(player, seconds); };
}

Action Tap(Words& words)
{
    return [target = Target::Read(words)](Player& player) { player.Hand.Tap(player.Hand.AwaitReach(target)); };
}

Action Poke(Words& words)
{
    return [target = Target::Read(words)](Player& player) { player.Hand.Tap(player.Hand.AwaitRest(target)); };
}

Action Drag(Words& words)
{
    const auto target = Target::Read(words);
    const auto way = ReadWay(words);
    return [=, seconds = ReadSeconds(words, usualDrag)](Player& player) {
        player.Hand.Drag(player.Hand.AwaitReach(target), way, seconds);
    };
}

Action BringIntoView(Words& words)
{
    return [target = Target::Read(words)](Player& player) { Reveal(player, target); };
}

Action Press(Words& words)
{
    const auto target = Target::Read(words);
    return
        [=, finger = ReadFinger(words)](Player& player) { player.Hand.Press(finger, player.Hand.AwaitReach(target)); };
}

Action Move(Words& words)
{
    const auto way = ReadWay(words);
    return [=, finger = ReadFinger(words)](Player& player) { player.Hand.Move(finger, way, moveTime); };
}

Action Release(Words& words)
{
    return [finger = ReadFinger(words)](Player& player) { player.Hand.Release(finger); };
}

Action Type(Words& words)
{
    return [text = words.Text()](Player& player) { player.Hand.Type(text); };
}

Key KeyNamed(const std::string& name)
{
    // no type is registered yet
    EnumInfo keys;
    EnumBuilder<Key> builder(keys);
    Describe(builder);

    std::vector<std::string> names;
    for (auto& key : keys.Values)
        if (names.emplace_back(key.Name) == name)
            return static_cast<Key>(key.Number);
    throw FormatError("there is no key " + QuotedWithNearest(name, names));
}

Action StrikeKey(Words& words)
{
    const auto key = KeyNamed(words.Word("a key"));
    if (const bool isDown = words.Take("down"); isDown || words.Take("up"))
        return [=](Player&) { Input::Queue({.Kind = isDown ? InputKind::KeyDown : InputKind::KeyUp, .Key = key}); };
    return [=, seconds = ReadSeconds(words, 0)](Player& player) { player.Hand.Strike(key, seconds); };
}

using Condition = std::function<Obstacle()>;

Condition IsAbsent(const Target& target)
{
    return [=] {
        const auto nodes = target.Find(Sight());
        return nodes.empty() ? Obstacle() : PathOf(*nodes.front()) + " is to be seen";
    };
}

// There is exactly one, and it passes the test.
Condition IsThere(const Target& target, std::function<Obstacle(const Sight&, const SceneNode&)> test = {})
{
    return [=] {
        const Sight sight;
        Obstacle obstacle;
        auto* node = target.FindOnly(sight, obstacle);
        return node && test ? test(sight, *node) : obstacle;
    };
}

Obstacle UnlessDisabled(const Sight&, const SceneNode& node)
{
    auto control = node.FindComponentAbove<Selectable>();
    if (!control)
        return PathOf(node) + " is no control";
    const bool isDisabled = control->State() == SelectionState::Disabled;
    return isDisabled ? Obstacle() : PathOf(control->Node()) + " is interactable";
}

Condition ReadCondition(Words& words)
{
    if (words.Take("no"))
        return IsAbsent(Target::Read(words));

    const auto target = Target::Read(words);
    if (words.Take("disabled"))
        return IsThere(target, UnlessDisabled);
    if (!words.Take("reads"))
        return IsThere(target);
    return IsThere(target, [pattern = TextPattern::Read(words)](const Sight& sight, const SceneNode& node) {
        const auto text = sight.TextIn(node);
        return TextPattern::Fits(text, pattern.Resolved()) ? Obstacle() : PathOf(node) + " reads \"" + text + '"';
    });
}

Action Wait(Words& words)
{
    if (const auto seconds = words.NumberIfAny("seconds", 0, longestTime))
        return [=](Player& player) { player.Wait(*seconds); };

    const auto condition = ReadCondition(words);
    const double seconds = words.Take("within") ? words.Number("seconds", 0, longestTime) : usualWait;
    return [=](Player& player) { player.WaitUntil(seconds, condition); };
}

Action Expect(Words& words)
{
    return [condition = ReadCondition(words)](Player&) {
        if (auto obstacle = condition(); !obstacle.empty())
            Fail(obstacle);
    };
}

Action Picture(Words& words)
{
    return [name = words.Name()](Player& player) { WriteCheckedPicture(player, name); };
}

Action Survey(Words& words)
{
    return [name = words.Name()](Player& player) { WriteSurvey(player, name); };
}

Action Tree(Words&)
{
    return [](Player&) { fmt::print("{}", Sight().Tree()); };
}

// "include", "beside" and "expect error" concern the walk as a whole, and are read with it.
constexpr Command commands[] = {
    {"open", Open},       {"start", Start},   {"restart", Restart}, {"meta", Meta},     {"battle", Battle},
    {"run", Run},         {"stop", Stop},     {"size", Size},       {"notch", Notch},   {"language", Language},
    {"clock", Calendar},  {"tap", Tap},       {"poke", Poke},       {"drag", Drag},     {"reveal", BringIntoView},
    {"press", Press},     {"move", Move},     {"release", Release}, {"type", Type},     {"key", StrikeKey},
    {"wait", Wait},       {"expect", Expect}, {"picture", Picture}, {"survey", Survey}, {"tree", Tree},
    {"do", ReadShortCut}, {"line", Line},     {"mouse", Mouse},
};

}

Action ReadOneOf(std::span<const Command> table, Words& words)
{
    const auto name = words.Word("a command");
    std::vector<std::string> names;
    for (auto& command : table)
        if (names.emplace_back(command.Name) == name)
            return command.Read(words);
    throw FormatError("there is no command " + QuotedWithNearest(name, names));
}

Action ReadCommand(Words& words) { return ReadOneOf(commands, words); }

}
