#include "tests/programs/gallery/options.h"

#include "engine/base/error.h"
#include "engine/base/text.h"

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

int ReadCount(std::string_view text, int most)
{
    const auto count = TryParseInt<int>(text);
    if (!count || *count < 1 || *count > most)
        throw FormatError("a number from 1 to " + std::to_string(most));
    return *count;
}

void ReadSize(Options& options, const std::string& text)
{
    const auto sides = Split(text, 'x');
    if (sides.size() != 2)
        throw FormatError("WIDTHxHEIGHT");
    options.Size = {ReadCount(sides[0], 8192), ReadCount(sides[1], 8192)};
}

void ReadView(Options& options, const std::string& text)
{
    const auto found = std::ranges::find(ViewNames, text);
    if (found == ViewNames.end())
        throw FormatError("battle, menu, front or top");
    options.Stage = static_cast<View>(found - ViewNames.begin());
}

void ReadSeconds(Options& options, const std::string& text)
{
    options.At = TryParseFloat<double>(text).value_or(-1);
    if (!(options.At >= 0 && options.At <= 3600))
        throw FormatError("seconds from 0 to 3600");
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

const struct Switch
{
    std::string_view Name;
    void (*Read)(Options& options, const std::string& value);
} switches[] = {
    {"--size", ReadSize},
    {"--tier", [](Options& options, const std::string& value) { options.Tier = value; }},
    {"--view", ReadView},
    {"--at", ReadSeconds},
    {"--frames", [](Options& options, const std::string& value) { options.Frames = ReadCount(value, 64); }},
    {"--turn", [](Options& options, const std::string& value) { options.Turns = ReadCount(value, 64); }},
    {"--set", ReadSet},
    {"--wear", [](Options& options, const std::string& value) { options.Wear = ReadNames(value); }},
    {"--dye", [](Options& options, const std::string& value) { options.Dye = value; }},
    {"--clip", [](Options& options, const std::string& value) { options.Clips = ReadNames(value); }},
    {"--drive", ReadCues},
    {"--language", [](Options& options, const std::string& value) { options.Language = value; }},
    {"--build", [](Options& options, const std::string& value) { options.Build = value; }},
    {"--shader", ReadShader},
};

void ReadSwitch(Options& options, const std::string& name, const std::string& value)
{
    auto* known = std::ranges::find(switches, name, &Switch::Name);
    if (known == std::end(switches))
        throw ArgumentError("there is no switch " + name + ". Use: " + usage);
    try
    {
        known->Read(options, value);
    }
    catch (const FormatError& expected)
    {
        throw ArgumentError(name + " takes " + expected.Message() + ", not \"" + value + "\"");
    }
}

}

Options Options::Parse(const std::vector<std::string>& arguments)
{
    Options options;
    int outputs = 0;
    for (std::size_t i = 0; i < arguments.size(); ++i)
    {
        const auto& word = arguments[i];
        outputs += word == "--window" || word.ends_with(".png");
        if (word == "--window")
            continue;
        if (word == "--stats")
            options.PrintsStatistics = true;
        else if (word == "--springs")
            options.ShowsSprings = true;
        else if (word == "--survey")
            options.IsSurvey = true;
        else if (word.starts_with("--"))
            ReadSwitch(options, word, ++i < arguments.size() ? arguments[i] : "");
        else if (word.ends_with(".png"))
            options.Output = word;
        else
            options.Addresses.push_back(word);
    }
    if (options.Addresses.empty() || outputs != 1)
        throw ArgumentError(std::string("use: ") + usage);

    if (!options.Clips.empty() && options.Frames == 1 && options.At == 0)
        options.Frames = 8;

    // several moments need a time to spread over
    if (options.Frames > 1 && options.At == 0 && options.Clips.empty())
        options.At = 1;
    return options;
}

}
