#include "tests/programs/player/setting.h"

#include "engine/base/switches.h"
#include "tests/programs/player/client.h"

#include <iomanip>
#include <sstream>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

// Writes members to a stream, or reads them back from one.
template <class Stream>
struct Carrier
{
    Stream& Text;

    void operator()(auto&... members) { (Carry(members), ...); }

    void Carry(Setting& s)
    {
        (*this)(s.WalkFile, s.OutFolder, s.UsesMouse, s.HasWindow, s.IsGuest, s.Absent, s.Width, s.Height, s.Notch,
                s.Language, s.CalendarShift, s.DeviceGuid, s.HasPhoneServices, s.IsWebBuild, s.FirstPort, s.ServerToken,
                s.Programs, s.PortClaim, s.LifelineHeld, s.LifelineWatched, s.NextStep, s.OpeningStep, s.ErrorsThatCame,
                s.Trouble, s.Seed, s.ActionsDone, s.Kills);
    }

    void Carry(Program& p) { (*this)(p.Name, p.Command, p.Id, p.ReadBytes, p.IsPlayer); }
    void Carry(std::string& text) { Move(std::quoted(text)); }
    void Carry(std::integral auto& number) { Move(number); }

    template <class T>
    void Carry(std::vector<T>& list)
    {
        auto count = list.size();
        Move(count);
        list.resize(count);
        for (auto& item : list)
            Carry(item);
    }

    void Move(auto&& value)
    {
        if constexpr (std::derived_from<Stream, std::ostream>)
            Text << value << ' ';
        else
            Text >> value;
    }
};

void ReadSize(Setting& setting, const std::string& text)
{
    const auto sides = Split(text, 'x');
    if (sides.size() != 2)
        throw FormatError("WIDTHxHEIGHT");
    setting.Width = Switch::NumberOf(sides[0], 1, Client::LargestSide);
    setting.Height = Switch::NumberOf(sides[1], 1, Client::LargestSide);
}

}

std::string Setting::ToText() const
{
    std::ostringstream text;
    auto copy = *this;
    Carrier<std::ostringstream>{text}(copy);
    return text.str();
}

Setting Setting::FromText(const std::string& written)
{
    std::istringstream text(written);
    Setting setting;
    Carrier<std::istringstream>{text}(setting);
    return setting;
}

Setting Setting::FromArguments(std::span<const char* const> arguments)
{
    Setting setting;
    std::vector<std::string> walks;
    ReadSwitches(arguments,
                 {
                     {"--mouse", setting.UsesMouse},
                     {"--window", setting.HasWindow},
                     {"--without", setting.Absent},
                     {"--out", setting.OutFolder},
                     {"--size", [&](auto& text) { ReadSize(setting, text); }},
                     {"--language", [&](auto& name) { setting.Language = KnownLanguage(name); }},
                     {"--seed", setting.Seed},
                     {"--trouble", setting.Trouble},
                 },
                 &walks);
    if (walks.size() != 1)
        throw ArgumentError("use: player WALK [--out DIR] [--size 1920x1080] [--language Russian] [--mouse] [--window] "
                            "[--without NAME] [--seed N] [--trouble TEXT]");
    setting.WalkFile = walks.front();
    if (setting.OutFolder.empty())
        setting.OutFolder = proximate(BuildFolder() / "walks" / std::filesystem::path(setting.WalkFile).stem());
    return setting;
}

std::filesystem::path OwnProgram()
{
    // asked once: a build may replace the file while a walk runs
    static const auto path = std::filesystem::canonical("/proc/self/exe");
    return path;
}

std::filesystem::path BuildFolder() { return OwnProgram().parent_path().parent_path(); }

}
