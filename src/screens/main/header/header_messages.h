#pragma once

#include <cstdint>
#include <string>

namespace Lib::Engine
{
template <class E>
class EnumBuilder;
}

// What other screens tell the header and its counters.

namespace App::Client::Meta::Views::Header
{

// Those of sections are also the types of their menu buttons.
enum class MetaHeaderState : std::int32_t
{
    Hidden = -1,
    Main = 0,
    Armor = 1,
    Shop = 4,
    League = 5,
    Settings = 6,
    SubScreen = 7,
    Class = 8,
    Friends = 9,
    ItemImprovement = 10,
};
void Describe(Lib::Engine::EnumBuilder<MetaHeaderState>& values);

struct UpdateMetaHeadStateMessage
{
    MetaHeaderState HeaderState{};
    std::string HeaderText; // the title of a sub-screen; it may hold keys in double braces
};

}

namespace App::Client::Meta::Views::MetaStore
{

// Between these two the counters stand still, for a screen that shows a reward in its own way.
struct FreezeCurrencyUpdateMessage
{};

struct UnfreezeCurrencyUpdateMessage
{};

}
