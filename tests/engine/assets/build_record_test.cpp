/*
 * Checks that the outcome of a build is found again only while the sources, the program and the
 * built files are as they were. Each case starts with new folders, keeps a text, makes one change
 * and then asks a new BuildRecord, so the answer can't come from the memory of the first one.
 */
#include "engine/assets/build_record.h"

#include "tests/support/own_folders.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;

TEST(BuildRecord, HoldsUntilSomethingHasChanged)
{
    struct
    {
        const char* What;
        // "B" is as long as "A", so comparing sizes wouldn't be enough.
        std::function<void(MemoryFolder& source, std::string& program, DiskFolder& build)> Change;
        bool IsKnown;
    } cases[] = {
        {"nothing", [](auto&, auto&, auto&) {}, true},
        {"the step's own memory", [](auto&, auto&, auto& build) { build.Write("Cache/a", "more"); }, true},
        {"a text of the same length", [](auto& source, auto&, auto&) { source.Files["a.asset"] = "B"; }, false},
        {"a new source", [](auto& source, auto&, auto&) { source.Files["b.asset"] = ""; }, false},
        {"the program", [](auto&, auto& program, auto&) { program = "later"; }, false},
        {"a lost file of the build", [](auto&, auto&, auto& build) { build.Delete("a.asset"); }, false},
        {"a damaged one", [](auto&, auto&, auto& build) { build.Write("a.asset", ""); }, false},
        {"a run that was broken off",
         [](auto& source, auto& program, auto& build) { BuildRecord(source, program, build.Root()).Forget(); }, false},
    };
    for (auto& c : cases)
    {
        const OwnFolders own;
        MemoryFolder source({{"a.asset", "A"}});
        std::string program = "first";
        DiskFolder build(own.Root / "build");
        build.Write("a.asset", "built");
        // Already there when the record is kept, so the case of the step's own memory changes a
        // known file and still counts as no change.
        build.Write("Cache/a", "");
        BuildRecord(source, program, build.Root()).Keep("all is well");

        c.Change(source, program, build);
        EXPECT_EQ(BuildRecord(source, program, build.Root()).Find(),
                  c.IsKnown ? std::optional<std::string>("all is well") : std::nullopt)
            << c.What;
    }
}
