// Checks the authored content and writes what the game reads.
//
//   content [SOURCE [BUILD]]
//
// Without arguments: from content/ in the working folder to the folder data/ beside this program. Every
// mistake is printed with its file and place; any makes the program fail.

#include "engine/assets/content_build.h"
#include "engine/base/error.h"
#include "engine/scene/layers.h"
#include "engine/scene/node_files.h"
#include "register_all_types.h"

#include <cstdio>

using namespace Lib::Engine;

static int Run(const std::filesystem::path& source, const std::filesystem::path& build)
{
    RegisterAllTypes(Types());
    DiskFolder from(source), to(build);
    NodeTreeReader trees;
    auto result = BuildContent(from, to, {.Trees = &trees, .BeforeLoad = LoadLayerNames, .WithBakes = true});

    for (auto& fault : result.Faults)
        std::fprintf(stderr, "%s\n", fault.c_str());
    std::printf("content: %zu files, %zu faults, hash %08x\n", result.Files.Files().size(), result.Faults.size(),
                result.Hash);
    return result.Faults.empty() ? 0 : 1;
}

int main(int count, char** arguments)
{
    try
    {
        const auto beside = std::filesystem::absolute(arguments[0]).parent_path() / "data";
        return Run(count > 1 ? arguments[1] : "content", count > 2 ? std::filesystem::path(arguments[2]) : beside);
    }
    catch (...)
    {
        std::fprintf(stderr, "content: %s\n", DescribeError(std::current_exception()).c_str());
        return 2;
    }
}
