#include "tests/programs/player/setting.h"

#include "engine/base/error.h"
#include "engine/base/text.h"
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
    setting.Width = TryParseInt<int>(sides.front()).value_or(0);
    setting.Height = TryParseInt<int>(sides.back()).value_or(0);
    if (sides.size() != 2 || std::min(setting.Width, setting.Height) < 1 ||
        std::max(setting.Width, setting.Height) > Client::LargestSide)
        throw ArgumentError("--size takes WIDTHxHEIGHT, not \"" + text + "\"");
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

Setting Setting::FromArguments(const std::vector<std::string>& arguments)
{
    constexpr auto usage = "use: player WALK [--out DIR] [--size 1920x1080] [--language Russian] [--mouse] [--window] "
                           "[--without NAME] [--seed N] [--trouble TEXT]";

    Setting setting;
    for (std::size_t i = 0; i < arguments.size(); ++i)
    {
        const auto& word = arguments[i];
        const bool hasValue = i + 1 < arguments.size();
        if (word == "--mouse")
            setting.UsesMouse = true;
        else if (word == "--window")
            setting.HasWindow = true;
        else if (word == "--without" && hasValue)
            setting.Absent = arguments[++i];
        else if (word == "--out" && hasValue)
            setting.OutFolder = arguments[++i];
        else if (word == "--size" && hasValue)
            ReadSize(setting, arguments[++i]);
        else if (word == "--language" && hasValue)
            setting.Language = KnownLanguage(arguments[++i]);
        else if (word == "--seed" && hasValue)
            setting.Seed = ParseInt<int>(arguments[++i]);
        else if (word == "--trouble" && hasValue)
            setting.Trouble = arguments[++i];
        else if (!word.starts_with("--") && setting.WalkFile.empty())
            setting.WalkFile = word;
        else
            throw ArgumentError(usage);
    }
    if (setting.WalkFile.empty())
        throw ArgumentError(usage);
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
