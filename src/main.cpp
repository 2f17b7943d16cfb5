#include <cstdio>

int main()
{
    std::puts("game " GAME_VERSION);
    return 0;
}
