#include "config/loot/loot_config.h"
#include "tests/tools/config_import/import_test.h"
#include "tools/config_import/drops/drop_table_generators.h"
#include "tools/config_import/import_utils.h"

using namespace App::ConfigImport;
namespace Configs = Mechanic::Battle::Impl::Shared::Configs;

static const std::string Header = "owner;kind;item;chance;group\n";

TEST_F(ImportTest, ChancesBecomeWeights)
{
    const std::pair<std::string, std::string> cases[] = {
        {"Wolf;monster;RingLoot;100%;0\nWolf;monster;GemLoot;0%;0\n",
         R"("_alwaysDrops": [{ "Item": "Preloaded/Config/Ring:RingLoot" }])"},
        {"Scraps;drop_table;Hoard;80%;0\n",
         R"("_groups": [[{ "Weight": 200 }, { "Item": "Preloaded/Config/Hoard", "Weight": 800 }]])"},
        {"Scraps;drop_table;RingLoot;1.3%;0\nScraps;drop_table;GemLoot;98.7%;0\n", R"(RingLoot", "Weight": 13 })"},
        {"Scraps;drop_table;Hoard;1;0\n;;Hoard;1;0\nNobody;;;1;\n",
         R"("_alwaysDrops": [{ "Item": "Preloaded/Config/Hoard" }])"},
    };
    for (auto& [rows, text] : cases)
    {
        EXPECT_TRUE(Import("Drops", {Header + rows})) << Printed;
        EXPECT_TRUE(ChangedFiles()["Scraps.asset"].contains(text)) << ChangedFiles()["Scraps.asset"];
    }
}

TEST_F(ImportTest, AChanceThatLeavesARestKeepsTheOtherLines)
{
    const std::string head = "{\n  \"$type\": \"LootDropTable\",\n  \"_groups\": [\n    [\n",
                      tail = "      { \"Weight\": 500, \"Item\": \"Preloaded/Config/Ring:GemLoot\" }\n    ]\n  ]\n}\n",
                      half = "      { \"Weight\": 500, \"Item\": \"Preloaded/Config/Ring:RingLoot\" },\n",
                      less = "      { \"Weight\": 400, \"Item\": \"Preloaded/Config/Ring:RingLoot\" },\n",
                      rest = "      { \"Weight\": 100 },\n";
    auto& table = Start.at("Preloaded/Config/Scraps.asset") = head + half + tail;
    for (auto& [chance, text] : {std::pair{"40%", head + rest + less + tail}, {"50%", head + half + tail}})
    {
        EXPECT_TRUE(Import(
            "Drops", {Header + "Scraps;drop_table;RingLoot;" + chance + ";0\nScraps;drop_table;GemLoot;50%;0\n"}));
        table = ChangedFiles()["Scraps.asset"];
        EXPECT_EQ(table, text);
    }
}

TEST_F(ImportTest, OneBadTableKeepsAllAsTheyWere)
{
    const std::pair<std::string, std::string> cases[] = {
        {"Wolf;monster;RingLoot;60%;0\nWolf;monster;GemLoot;60%;0\n", "Group 0 with sum chance higher than 100%"},
        {"Wolf;monster;RingLoot;-5%;0\n", "expected a chance from 0 to 100%"},
        {"Wolf;monster;RingLoot;5%;100\n", "expected a group from 0 to 99"},
        {"Wolf;monster;Rung;5%;0\n", "item Rung not found"},
        {"Wolf;monster;RingLoot;5%;0\nCub;monster;GemLoot;5%;0\n", "Cub and Wolf (A.csv row 3) share the table Scraps"},
        {"Wolf;beast;RingLoot;5%;0\n", "Unknown drop table type"},
    };
    for (auto& [rows, message] : cases)
    {
        EXPECT_FALSE(Import("Drops", {Header + "Hoard;drop_table;GemLoot;50%;0\n" + rows}));
        EXPECT_TRUE(Printed.contains(message)) << Printed;
        EXPECT_EQ(ChangedFiles(), Texts());
    }
}

namespace
{

struct Item final : IItemAccess
{
    Item(Configs::LootConfig* loot, std::int32_t level) : Loot(loot), Level(level) {}

    const Asset& ItemConfig() const override { return *Loot; }
    Configs::LootConfig& LootConfig() const override { return *Loot; }
    std::int32_t Grade() const override { return Level; }
    bool IsBattleItem() const override { return false; }

    Configs::LootConfig* Loot;
    std::int32_t Level;
};

}

TEST_F(ImportTest, GeneratorsFillTablesWithItems)
{
    Start["Pattern.asset"] =
        R"({ "$type": "LootDropTable", "_groups": [[{ "Weight": 5, "Item": "Preloaded/Config/Ring:GemLoot" },
        { "Weight": 6 }, { "Weight": 7, "Item": "Preloaded/Config/Ring:GemLoot" }, { "Weight": 8, "Item": "Preloaded/Config/Ring:GemLoot" }]] })";
    Start["Nesting.asset"] = R"({ "$type": "LootDropTable", "_groups": [[{ "Weight": 1, "Item": "Pattern" }]] })";
    Lib::Engine::MemoryFolder content(Start);
    EditedAssets assets(content);

    const Item ring(assets.FindContent<Configs::LootConfig>("RingLoot"), 3),
        gem(assets.FindContent<Configs::LootConfig>("GemLoot"), 2);
    const IItemAccess* items[] = {&ring, &gem};
    auto fill = [&](const ADropTableGenerator& generator) {
        generator.Refresh(assets, "Assets/New.asset", items);
        std::string entries;
        for (auto& entry : assets.Store().Load<LootDropTable>("New")->Groups().at(0))
            entries += Lib::Engine::Format("{0} {1};", AssetOf(entry) ? AssetOf(entry)->Name() : "-", entry.Weight);
        return entries;
    };

    auto& pattern = *assets.FindContent<LootDropTable>("Pattern");
    EXPECT_EQ(fill(SimpleDropTableGenerator()), "RingLoot 100;GemLoot 100;");
    EXPECT_EQ(fill(WeightedDropTableGenerator([](auto& item) { return std::uint32_t(item.Grade()); })),
              "RingLoot 3;GemLoot 2;");
    EXPECT_EQ(fill(TemplatedDropTableGenerator(pattern)), "RingLoot 5;- 6;GemLoot 7;RingLoot 8;");
    EXPECT_EQ(fill(GradedDropTableGenerator(pattern)), "GemLoot 5;- 6;GemLoot 7;RingLoot 8;");
    EXPECT_TRUE(assets.MakeTexts().at("New.asset").starts_with("{\n  \"$type\": \"LootDropTable\",\n  \"_groups\""));
    EXPECT_THROW(fill(TemplatedDropTableGenerator(*assets.FindContent<LootDropTable>("Nesting"))), ImportError);
}
