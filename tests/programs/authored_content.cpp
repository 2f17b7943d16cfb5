// Builds content/ for the tests that follow, without maps and bakes: authored_content FOLDER
// Prints every mistake; any makes it fail.

#include "engine/assets/content_build.h"
#include "engine/scene/node_files.h"
#include "engine/scene/start_content.h"
#include "importers.h"
#include "start_up.h"

#include <cstdio>

using namespace Lib::Engine;

int main(int count, char** arguments)
{
    if (count != 2)
        return 2;
    StartProgram(0, nullptr);
    RegisterAllImporters();
    DiskFolder source("content"), build(arguments[1]);
    NodeTreeReader trees;
    const auto result = BuildContent(source, build, {.Trees = &trees, .BeforeLoad = LoadFirstFiles});
    for (auto& fault : result.Faults)
        std::fprintf(stderr, "%s\n", fault.c_str());
    return result.Faults.empty() ? 0 : 1;
}
