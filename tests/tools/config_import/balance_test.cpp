#include "core/basis/string_extension.h"
#include "tests/tools/config_import/import_test.h"

using Lib::Basis::Replace;

static const std::string Levels =
    "type;keyword;level;hp;power;weapon_bonus;soak;speed;crit_chance;crit_mult;resistance;"
    "leech;speed_share;vision_share;defence;defence_weapon;defence_skills\n";
static const std::string Abilities = "type;keyword;cooldown;casting_time;aim_radius;param1;value1\n";
static const std::string Monsters = "type;keyword;health;attack;defence;speed;attack_radius;level;drop_table\n";

static std::string Monster(const std::string& name, const std::string& health, const std::string& table = "Scraps")
{
    return "Monster;" + name + ";" + health + ";0;0;0;0;0;" + table + "\n";
}

TEST_F(ImportTest, OnlyTheTextOfChangedValuesChanges)
{
    auto edited = [&](const std::string& file, const std::string& from, const std::string& to) {
        return std::pair(file, Replace(Start.at(Config + file), from, to));
    };
    const struct
    {
        std::string Sheet, Tag, Printed;
        Texts Files;
    } cases[] = {
        {Levels + "RingItem;Ring;1;0;1.5;0;0;0;0;0;0;0;0;0;0;0;0\n;;;\n",
         "",
         "1 row, 0 values changed in 0 files, 0 issues\n",
         {}},
        {Levels + "RingItem;Ring;1;0;2;0;0;0;0;0;0;0;0;0;0;0;0\n",
         "",
         "A.csv row 2, RingItem Ring: _levels[0].AttackModifier.Absolute 1.5 -> 2\n"
         "1 row, 1 value changed in 1 file, 0 issues\n",
         {edited("Ring.asset", "1.50", "2")}},
        {Levels + "RingItem;Ring;2;0;0;0;0;0;0;0;0;0;5.3%;0;4;0;0\n",
         "",
         "2 values changed in 1 file",
         {edited("Ring.asset", "{}",
                 R"({ "DefenceModifier": { "Absolute": 4 }, "SpeedModifier": { "Factor": 0.053 } })")}},
        {Abilities + "Ability;Bolt;4;0;0;damage;75\n", "", "1 value changed", {edited("Bolt.asset", "70", "75")}},
        {Monsters + Monster("Wolf", "250", "Hoard"),
         "",
         "1 value changed",
         {edited("Actors/Wolf.asset", "Scraps", "Hoard")}},
        {Monsters + Monster("Wolf", "250", ""),
         "",
         "1 value changed",
         {edited("Actors/Wolf.asset", "\"Preloaded/Config/Scraps\"", "null")}},
        // the cub's row holds, though his file takes the number from the wolf's
        {Monsters + Monster("Wolf", "500") + Monster("Cub", "250"),
         "",
         "Cub.asset now states",
         {edited("Actors/Wolf.asset", "250", "500"),
          edited("Actors/Cub.asset", " }", R"(, "Stats": { "HealthCap": 250 } })")}},
        {Monsters + Monster("Wolf", "500") + Monster("Cub", "250"),
         "Fast",
         "1 value changed in 1 file",
         {{"Actors/Wolf#Fast.asset",
           "{\n  \"use\": \"Preloaded/Config/Actors/Wolf\",\n  \"Stats\": { \"HealthCap\": 500 }\n}\n"}}},
        {"type;keyword;cooldown;casting_time;aim_radius;colour;Заметки\nAbility;Bolt;4;0;0;red;да\n",
         "",
         "A.csv: the column \"Заметки\" is not imported\nA.csv row 2, Ability Bolt: Unused data: colour\n"
         "1 row, 0 values changed in 0 files, 1 issue\n",
         {}},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Sheet);
        EXPECT_TRUE(Import("Balance", {c.Sheet}, c.Tag));
        EXPECT_TRUE(Printed.contains(c.Printed)) << Printed;
        EXPECT_EQ(ChangedFiles(), c.Files);
    }
}

TEST_F(ImportTest, ASpreadsheetsOwnExportIsRead)
{
    EXPECT_TRUE(Import("Balance", {Lib::Engine::Files::ReadText("tests/tools/config_import/exported.csv")}));
    EXPECT_TRUE(Printed.contains("A.csv row 4, Monster Cub: Stats.HealthCap 250 -> 125\n2 rows, 1 value")) << Printed;
}

TEST_F(ImportTest, AFailedOptionalTransferIsAnIssueAndChangesNothing)
{
    auto& mapper = Start.at("Import/Mappers/Abilities.blueprint");
    mapper = Replace(mapper, "false", "true");

    EXPECT_TRUE(Import("Balance", {"type;keyword;cooldown;casting_time;aim_radius;param1;value1;param2;value2\n"
                                   "Ability;Bolt;4;0;0;damage;75;dmage;1\n"}));
    EXPECT_TRUE(Printed.contains("A.csv row 2: Import/Mappers/Abilities.blueprint, transfer all custom params => "
                                 "Parameters: Parameter dmage has to exist to import it\n"))
        << Printed;
    EXPECT_TRUE(Printed.ends_with("1 issue\n")) << Printed;
    EXPECT_EQ(ChangedFiles(), Texts());
}

TEST_F(ImportTest, AFailedRunChangesNoByte)
{
    const struct
    {
        std::string Sheet, Tag, Message;
    } cases[] = {
        {Monsters + Monster("Cub", "7,5"), "",
         "B.csv row 2, column C \"health\": expected a whole number, found \"7,5\" (Can't read int: 7,5)"},
        {Monsters + Monster("Cub", "1", "Scarps"), "", "column I \"drop_table\": expected the name of a LootDropTable"},
        {Monsters + Monster("../Wolf", "1"), "", "../Wolf not found"},
        {Monsters + "Mobster;Wolf;1;0;0;0;0;0;\n", "", "B.csv row 2: No type found for keyword Mobster"},
        {Monsters + "Monster;Wolf\n", "", "B.csv row 2: expected 9 cells, found 2"},
        {Monsters + Monster("Wol\xe6", "1"), "", "B.csv row 2: expected UTF-8"},
        {Levels + "RingItem;Ring;3;0;2;0;0;0;0;0;0;0;0;0;0;0;0\n", "", "Unimplemented yet: unknown index"},
        {Levels + "RingItem;Ring;-1;0;2;0;0;0;0;0;0;0;0;0;0;0;0\n", "", "Unimplemented yet: unknown index"},
        {Monsters, "../../Fast", "expected the flag of a FlagConfig"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Message);
        EXPECT_FALSE(Import("Balance", {Monsters + Monster("Wolf", "500"), c.Sheet}, c.Tag));
        EXPECT_TRUE(Printed.contains(c.Message) && Printed.ends_with("Nothing was changed.\n")) << Printed;
        EXPECT_EQ(ChangedFiles(), Texts());
    }
}

TEST_F(ImportTest, NothingIsWrittenUnlessAllCanBe)
{
    const std::vector<std::string> sheets{Monsters + Monster("Wolf", "500"),
                                          Abilities + "Ability;Bolt;4;0;0;damage;75\n"};
    const auto bolt = Root / Config / "Bolt.asset", outside = Folders.Root / "Bolt.asset";
    auto expectRefusal = [&](const char* message) {
        EXPECT_FALSE(Import("Balance", sheets));
        EXPECT_TRUE(Printed.contains(message)) << Printed;
        EXPECT_EQ(ChangedFiles(), Texts());
    };

    // as a full disk: the second file can't be written
    Prepare = [&] { std::filesystem::create_directory(bolt.string() + ".new"); };
    expectRefusal("Can't write");

    Prepare = [&] { std::filesystem::rename(bolt, outside), std::filesystem::create_symlink(outside, bolt); };
    expectRefusal("lies outside the content");

    Prepare = {};
    FindFaults = [](auto&) { return std::vector<std::string>{"Preloaded/Config/Bolt.asset: too strong"}; };
    expectRefusal("B.csv row 2: Preloaded/Config/Bolt.asset: too strong");
}
