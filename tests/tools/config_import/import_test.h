#pragma once

#include "engine/base/files.h"
#include "register_all_types.h"
#include "tests/support/own_folders.h"
#include "tools/config_import/import_command.h"

#include <gtest/gtest.h>

// A tiny content folder on the disk, with the game's own jobs and mappers.
class ImportTest : public testing::Test
{
protected:
    using Texts = std::map<std::string, std::string>;

    ImportTest()
    {
        static const bool isRegistered [[maybe_unused]] =
            (RegisterAllTypes(Lib::Engine::Types()), App::ConfigImport::RegisterImportTypes(Lib::Engine::Types()),
             true);

        const Lib::Engine::DiskFolder game("content/Import");
        for (auto& path : game.List())
            if (path.ends_with(".blueprint"))
                Start["Import/" + path] = game.Read(path);
    }

    static constexpr auto Config = "Preloaded/Config/";

    Texts Start{
        {"Preloaded/Config/Fast.asset", R"({ "$type": "FlagConfig" })"},
        {"Preloaded/Config/Ring.asset", R"({
  "$type": "RingItemConfig", "_lootConfig": ":RingLoot",
  "_levels": [
    { "AttackModifier": { "Absolute": 1.50 } },
    {}
  ],
  "$nested": { "RingLoot": { "$type": "LootConfig" }, "GemLoot": { "$type": "LootConfig" } }
})"},
        {"Preloaded/Config/Bolt.asset",
         R"({ "$type": "AbilityConfig", "Parameters": { "damage": { "$type": "Parameter<float>", "_value": 70 } } })"},
        {"Preloaded/Config/Actors/Wolf.asset",
         R"({ "$type": "MonsterConfig", "Stats": { "HealthCap": 250 }, "LootDropTable": "Preloaded/Config/Scraps" })"},
        {"Preloaded/Config/Actors/Cub.asset", R"({ "use": "Preloaded/Config/Actors/Wolf" })"},
        {"Preloaded/Config/Scraps.asset", R"({ "$type": "LootDropTable" })"},
        {"Preloaded/Config/Hoard.asset", R"({ "$type": "LootDropTable" })"},
    };

    // From the start each time.
    bool Import(const std::string& job, const std::vector<std::string>& sheets, const std::string& tag = {})
    {
        std::filesystem::remove_all(Folders.Root);
        Lib::Engine::DiskFolder content(Root);
        for (auto& [path, text] : Start)
            content.Write(path, text);
        if (Prepare)
            Prepare();

        Printed.clear();
        App::ConfigImport::ImportCommand command{.Content = Root, .Tag = tag, .FindFaults = FindFaults};
        command.Print = [&](auto& line) { Printed += App::ConfigImport::RenderColors(line, false) + "\n"; };
        for (char name = 'A'; auto& text : sheets)
            Lib::Engine::Files::WriteWhole(command.Sheets.emplace_back(Folders.Root / (name++ + std::string(".csv"))),
                                           text);
        return command.ImportJob(job);
    }

    // by their paths below the configs' folder
    Texts ChangedFiles() const
    {
        Texts changed;
        const Lib::Engine::DiskFolder content(Root);
        for (auto& path : content.List())
            if (!Start.contains(path) || Start.at(path) != content.Read(path))
                changed[path.substr(path.starts_with(Config) ? std::strlen(Config) : 0)] = content.Read(path);
        return changed;
    }

    OwnFolders Folders;
    const std::filesystem::path Root = Folders.Root / "content";
    std::function<void()> Prepare;
    std::function<std::vector<std::string>(Lib::Engine::IContentFolder&)> FindFaults;
    std::string Printed;
};
