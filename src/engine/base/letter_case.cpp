#include "engine/base/text.h"

#include <algorithm>
#include <iterator>

// Simple case pairs of the alphabets that the game's languages use: Latin, Greek and Cyrillic.

namespace Lib::Engine
{

namespace
{

// Upper-case letters from First to Last. Their lower-case forms lie Distance behind them; a distance of 1 means that
// upper and lower case take turns.
struct Block
{
    char32_t First;
    char32_t Last;
    char32_t Distance;
};

constexpr Block Blocks[] = {
    {0x41, 0x5A, 32},   {0xC0, 0xD6, 32},    {0xD8, 0xDE, 32},    {0x100, 0x12E, 1},  {0x132, 0x136, 1},
    {0x139, 0x147, 1},  {0x14A, 0x176, 1},   {0x179, 0x17D, 1},   {0x386, 0x386, 38}, {0x388, 0x38A, 37},
    {0x38C, 0x38C, 64}, {0x38E, 0x38F, 63},  {0x391, 0x3A1, 32},  {0x3A3, 0x3AB, 32}, {0x400, 0x40F, 80},
    {0x410, 0x42F, 32}, {0x460, 0x480, 1},   {0x48A, 0x4BE, 1},   {0x4C0, 0x4C0, 15}, {0x4C1, 0x4CD, 1},
    {0x4D0, 0x52E, 1},  {0x1E00, 0x1E94, 1}, {0x1EA0, 0x1EFE, 1},
};

bool IsUpperIn(const Block& block, char32_t character)
{
    return character >= block.First && character <= block.Last &&
           (block.Distance != 1 || (character - block.First) % 2 == 0);
}

constexpr char32_t UpperDiaeresisY = 0x178;
constexpr char32_t LowerDiaeresisY = 0xFF;
constexpr char32_t DotlessI = 0x131;
constexpr char32_t FinalSigma = 0x3C2;

}

char32_t ToLower(char32_t character)
{
    if (character == UpperDiaeresisY)
        return LowerDiaeresisY;
    for (const Block& block : Blocks)
        if (IsUpperIn(block, character))
            return character + block.Distance;
    return character;
}

char32_t ToUpper(char32_t character)
{
    switch (character)
    {
    case LowerDiaeresisY:
        return UpperDiaeresisY;

    // two more lower-case forms of letters that have one already
    case DotlessI:
        return 'I';
    case FinalSigma:
        return 0x3A3;
    }

    for (const Block& block : Blocks)
        if (character >= block.Distance && IsUpperIn(block, character - block.Distance))
            return character - block.Distance;
    return character;
}

}
