#include "engine/device/screen.h"
#include "engine/render/changed_parts.h"

#include <gtest/gtest.h>

namespace Lib::Engine
{

TEST(ChangedParts, AreFewAndNoneLiesInAnother)
{
    const auto width = std::exchange(Screen::Width, 100.f), height = std::exchange(Screen::Height, 100.f);
    const Rect left{0, 0, 10, 10}, right{90, 0, 10, 10}, top{0, 90, 10, 10}, above{0, 14, 10, 10};
    const struct
    {
        std::vector<Rect> Added, Parts;
    } cases[] = {
        {{left, right, {-5.5f, -5, 200, 50.5f}}, {{0, 0, 100, 46}}},
        {{left, right, top, above}, {right, top, {0, 0, 10, 24}}},
        {{left, {200, 0, 10, 10}}, {left}},
    };
    for (auto& [added, expected] : cases)
    {
        ChangedParts parts;
        for (auto& part : added)
            parts.Add(part);
        EXPECT_TRUE(std::ranges::equal(parts.All(), expected)) << added.size() << " parts";
    }
    Screen::Width = width;
    Screen::Height = height;
}

}
