#include "start_up.h"

#include <cstdio>

int main(int count, char** arguments)
{
    StartProgram(count, arguments);
    std::puts("game " GAME_VERSION);
    return 0;
}
