#include "preview/show.h"
#include "start_up.h"

#include <cstdio>

int main(int count, char** arguments)
{
    StartProgram(count, arguments);
    std::puts("game " GAME_VERSION);
    StartGameContent();
    return LoadGameConfigs() ? Mechanic::Battle::Preview::ShowMatches() : 1;
}
