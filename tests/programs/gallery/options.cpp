#include "tests/programs/gallery/options.h"

#include "engine/base/switches.h"

#include <algorithm>

namespace Gallery
{

namespace
{

constexpr auto usage =
    "gallery ADDRESS... (OUT.png | --window) [--size 1280x720] [--tier Low] "
    "[--view battle|menu|front|top] [--at SECONDS] [--frames N] [--turn N] [--set PATH=VALUE] [--stats] "
    "[--wear A,B,C] [--dye NAME] [--springs] "
    "[--shader NAME] [--clip A,B,C] [--drive \"SECONDS:PARAMETER=VALUE ...\"] "
    "[--language Russian] [--survey] [--build FOLDER]";

void ReadSize(Options& options, const std::string& text)
{
    const auto sides = Split(text, 'x');
    if (sides.size() != 2)
        throw FormatError("WIDTHxHEIGHT");
    options.Size = {Switch::NumberOf(sides[0], 1, 8192), Switch::NumberOf(sides[1], 1, 8192)};
}

void ReadView(Options& options, const std::string& text)
{
    const auto found = std::ranges::find(ViewNames, text);
    if (found == ViewNames.end())
        throw FormatError("battle, menu, front or top");
    options.Stage = static_cast<View>(found - ViewNames.begin());
}

// What is no JSON is a text, so that colours and addresses need no quotes.
void ReadSet(Options& options, const std::string& text)
{
    const auto sign = text.find('=');
    if (sign == std::string::npos)
        throw FormatError("PATH=VALUE");
    auto& member = options.Sets.emplace_back(text.substr(0, sign), text.substr(sign + 1));
    try
    {
        member.Value = ParseJson(text.substr(sign + 1));
    }
    catch (const FormatError&)
    {}
}

std::vector<std::string> ReadNames(const std::string& text)
{
    const auto names = Split(text, ',');
    return {names.begin(), names.end()};
}

void ReadCues(Options& options, const std::string& text)
{
    for (auto word : Split(text, ' '))
    {
        const auto colon = word.find(':'), sign = word.find('=');
        const auto time = TryParseFloat<double>(word.substr(0, colon));
        const auto value = TryParseFloat<float>(word.substr(sign + 1));
        if (!time || !value || colon >= sign || sign == word.npos)
            throw FormatError("words of the form SECONDS:PARAMETER=NUMBER");
        options.Cues.push_back({*time, std::string(word.substr(colon + 1, sign - colon - 1)), *value});
    }
    std::ranges::sort(options.Cues, {}, &Cue::Time);
}

void ReadShader(Options& options, const std::string& text)
{
    const auto sign = text.find('=');
    options.Look = text.substr(0, sign);
    const auto share = sign == text.npos ? options.LookShare : TryParseFloat<float>(text.substr(sign + 1));
    if (options.Look.empty() || !share)
        throw FormatError("NAME or NAME=SHARE");
    options.LookShare = *share;
}

}

Options Options::Parse(std::span<const char* const> arguments)
{
    Options options;
    bool hasWindow = false;
    auto& addresses = options.Addresses;
    ReadSwitches(arguments,
                 {
                     {"--window", hasWindow},
                     {"--size", [&](auto& text) { ReadSize(options, text); }},
                     {"--tier", options.Tier},
                     {"--view", [&](auto& text) { ReadView(options, text); }},
                     {"--at", options.At, 0, 3600},
                     {"--frames", options.Frames, 1, 64},
                     {"--turn", options.Turns, 1, 64},
                     {"--set", [&](auto& text) { ReadSet(options, text); }},
                     {"--stats", options.PrintsStatistics},
                     {"--wear", [&](auto& text) { options.Wear = ReadNames(text); }},
                     {"--dye", options.Dye},
                     {"--springs", options.ShowsSprings},
                     {"--shader", [&](auto& text) { ReadShader(options, text); }},
                     {"--clip", [&](auto& text) { options.Clips = ReadNames(text); }},
                     {"--drive", [&](auto& text) { ReadCues(options, text); }},
                     {"--language", options.Language},
                     {"--survey", options.IsSurvey},
                     {"--build", options.Build},
                 },
                 &addresses);

    const auto pictures = std::ranges::stable_partition(addresses, [](auto& word) { return !word.ends_with(".png"); });
    if (pictures.begin() == addresses.begin() || std::ssize(pictures) + hasWindow != 1)
        throw ArgumentError(std::string("use: ") + usage);
    if (!hasWindow)
        options.Output = pictures.front();
    addresses.erase(pictures.begin(), pictures.end());

    if (!options.Clips.empty() && options.Frames == 1 && options.At == 0)
        options.Frames = 8;

    // several moments need a time to spread over
    if (options.Frames > 1 && options.At == 0 && options.Clips.empty())
        options.At = 1;
    return options;
}

}
