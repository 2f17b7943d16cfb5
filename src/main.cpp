#include "engine/base/error.h"
#include "preview/show.h"
#include "start_up.h"

#include <cstdio>

int main(int count, char** arguments)
{
    try
    {
        StartProgram(count, arguments);
        std::puts("game " GAME_VERSION);
        StartGameContent();
        return LoadGameConfigs() ? Mechanic::Battle::Preview::ShowMatches() : 1;
    }
    catch (...)
    {
        std::fprintf(stderr, "game: %s\n", Lib::Engine::DescribeError(std::current_exception()).c_str());
        return 1;
    }
}
