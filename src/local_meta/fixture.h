#pragma once

#include "local_meta/account.h"
#include "net/meta/protocol/private_meta_data.h"

#include <filesystem>

namespace App::LocalMeta
{

// One account of a fixture: the start kit of its class, and what is listed on top of that.
struct FixtureAccount
{
    struct Item
    {
        std::string Id;
        std::int32_t Level = 1;
        bool IsWorn = false;
        std::int32_t Count = 1;

        static void Describe(Lib::Engine::TypeBuilder<Item>& type);
    };

    struct PlayerClass
    {
        std::string Id;
        std::int32_t Level = 1;
        std::int32_t Tokens = 0;
        std::int32_t Points = 0; // on its ladder

        static void Describe(Lib::Engine::TypeBuilder<PlayerClass>& type);
    };

    Lib::Engine::Guid Device;
    std::string PublicCode; // drawn when empty
    std::string Name;
    bool IsMale = true;
    std::optional<Mechanic::Profile::Model::PrivateMetaData> PrivateMetaData;
    std::string StartClass = "melee";
    bool IsDeveloper = false;
    std::string SignIn; // the identity that it is linked to, as a server under test takes it

    // these stand in place of what new accounts have
    std::optional<std::vector<std::string>> Flags;
    std::optional<std::int32_t> Soft, Hard, LootPoints;

    std::vector<Item> Items;
    std::vector<PlayerClass> Classes;
    Lib::Engine::Map<std::string, std::uint32_t> Colors;
    Lib::Engine::Map<std::string, std::uint32_t> Crates;
    std::int32_t Battles = 0;    // who has fought has had his first loot box
    std::int32_t Points = 0;     // on the overall ladder
    std::int32_t MostPoints = 0; // that he ever had there; at least the present ones
    bool IsBareheaded = false;
    std::int32_t PassPoints = 0;
    bool HasPass = false;
    std::vector<std::string> FinishedTasks; // of the pass, by their slots
    std::vector<Lib::Engine::Guid> Friends; // their devices, in the same file
    std::vector<Lib::Engine::Guid> Asks;    // of those whom he asks for friendship

    static void Describe(Lib::Engine::TypeBuilder<FixtureAccount>& type);
};

struct FixtureEntry
{
    FixtureAccount Listed;
    Account Made; // registered, with a new id
};

// The accounts of a JSON file, which lists them as "accounts". A mistake, such as an unknown id, is a FormatError that
// names file and place.
std::vector<FixtureEntry> ReadFixture(const std::filesystem::path& file);

}
