#include "tests/programs/player/second_take.h"

#include "engine/base/files.h"
#include "engine/render/color32.h"
#include "engine/render/png_file.h"
#include "tests/programs/player/player.h"

#include <fmt/format.h>

#include <cstring>

namespace Walks
{

using namespace Lib::Engine;

static int DifferingPixels(const std::filesystem::path& one, const std::filesystem::path& other)
{
    const auto a = ReadPng(Files::ReadText(one)), b = ReadPng(Files::ReadText(other));
    if (a.Pixels.size() != b.Pixels.size())
        Fail(one.string() + " and " + other.string() + " have other sizes");

    int count = 0;
    for (std::size_t pixel = 0; pixel < a.Pixels.size(); pixel += sizeof(Color32))
        count += std::memcmp(&a.Pixels[pixel], &b.Pixels[pixel], sizeof(Color32)) != 0;
    return count;
}

Action ExpectUnseen(Words& words)
{
    auto name = words.Name();
    std::vector<std::string> hidden;
    while (!words.Take("but"))
        hidden.push_back(words.Name());

    return [=, seen = words.Name()](Player& player) {
        if (!player.Setting.Absent.empty())
            return;

        const auto folder = player.OutFile("without_" + name);
        player.Programs.RunToEnd("second_take",
                                 {OwnProgram(), player.Setting.WalkFile, "--without", name, "--out", folder});
        auto differing = [&](const std::string& picture) {
            return DifferingPixels(player.OutFile(picture + ".png"), folder / (picture + ".png"));
        };
        for (auto& picture : hidden)
            if (const int pixels = differing(picture))
                Fail(fmt::format("{} pixels of {} tell of {}", pixels, picture, name));
        if (differing(seen) == 0)
            Fail(name + " is not even seen on " + seen);
    };
}

}
