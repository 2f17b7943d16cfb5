#include "tests/programs/player/line_short_cuts.h"

#include "app/client/client_app.h"
#include "engine/base/error_message.h"
#include "engine/base/files.h"
#include "engine/base/text.h"
#include "engine/scene/node_paths.h"
#include "engine/ui/controls/selectable.h"
#include "tests/programs/player/player.h"
#include "tests/programs/player/sight.h"
#include "ui/modals/modal_manager.h"

#include <fmt/ranges.h>

#include <regex>
#include <set>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

using Lines = std::set<std::string, std::less<>>;

// What also differs on a perfect line: times, what has been looked at, where lists and carousels stand, and a new
// tournament, which shows when the menus open next.
bool IsChanging(const std::string& path)
{
    static constexpr const char* names[] = {"Countdown", "Dots/",   "/New/",       "Badge/Count", "Viewport",
                                            "Chat",      "Spinner", "MicroLeague", "ToGift"};
    return std::ranges::any_of(names, [&](auto* name) { return path.contains(name); });
}

Lines ReadScreen()
{
    static const std::regex poolNumber(" \\d+(?=/|$)");
    const Sight sight;
    Lines lines;
    for (auto* node : sight.Nodes())
    {
        const auto path = std::regex_replace(PathOf(*node), poolNumber, "");
        if (sight.Of(*node) <= Presence::Clipped || IsChanging(path))
            continue;
        if (auto control = node->FindComponent<Selectable>())
            lines.insert(path + (control->TakesInput() ? " can be pressed" : " is off"));
        if (const auto text = sight.TextOn(*node); !text.empty())
            lines.insert(fmt::format("{} reads \"{}\"", path, text));
    }
    return lines;
}

}

Action Try(Words& words)
{
    Words line(words.RemainderAsWritten());
    return [text = line.Line(), action = ReadCommand(line)](Player& player) {
        player.IsTrying = true;
        try
        {
            action(player);
        }
        catch (const AssertionError& failure)
        {
            fmt::print("{:7.2f}  NOT DONE: {}: {}\n", player.Time.Now(), text, failure.Message());
        }
        player.IsTrying = false;
    };
}

Action ExpectSameScreen(Words& words)
{
    return [name = words.Name()](Player& player) {
        const auto file = player.Setting.WorkFolder() / (name + ".screen");
        const auto now = ReadScreen();
        if (!Files::Exists(file))
            return Files::WriteWhole(file, fmt::format("{}", fmt::join(now, "\n")));

        const auto text = Files::ReadText(file);
        Lines before;
        for (auto line : Split(text, '\n'))
            before.emplace(line);
        std::vector<std::string> gone, come;
        std::ranges::set_difference(before, now, std::back_inserter(gone));
        std::ranges::set_difference(now, before, std::back_inserter(come));
        if (!gone.empty() || !come.empty())
            Fail(fmt::format("it was\n    {}\nand is\n    {}", fmt::join(gone, "\n    "), fmt::join(come, "\n    ")));
    };
}

void PrintNews(double time)
{
    static Lines known;
    Lines shown;
    if (!App::Client::ClientApp::InstanceExists() || !App::Client::ClientApp::Instance().Facade())
        return;
    const Sight sight;
    const auto& windows = UI::ModalWindows::ModalManager::Instance().ViewParent();
    for (auto* node : sight.Nodes())
    {
        const auto parent = node->Parent();
        const bool isWindow = parent.Get() == &windows && node->Name() != "BlockingPanel";
        const bool isNotice = parent && parent->Name().starts_with("Notif");
        const bool isQueueError = node->Name() == "Error";
        if (!isWindow && !isNotice && !isQueueError)
            continue;
        if (const auto text = sight.TextIn(*node); !text.empty())
            shown.insert(fmt::format("{}: {}", node->Name().substr(0, node->Name().find(' ')), text));
    }
    for (auto& text : shown)
        if (!known.contains(text))
            fmt::print("{:7.2f}  TOLD {}\n", time, text);
    known = std::move(shown);
}

}
