#include "config/items/items_config.h"
#include "engine/base/files.h"
#include "local_meta/fixture.h"
#include "local_meta/rules/configs.h"
#include "tests/local_meta/rules/rules_test.h"
#include "tests/support/data_folder.h"

namespace App::LocalMeta
{

using Fixtures = RulesTest;

TEST_F(Fixtures, ThoseOfTheTestsLoadAndMistakesAreNamed)
{
    const auto veteran = ReadFixture("tests/meta/veteran.json").at(0).Made;
    EXPECT_EQ(veteran.Inventory.Items.size(), GameOf(veteran).Items->GetAllMetaConfigs().size());
    EXPECT_EQ(ViewPlayer(veteran).Equipment->HeadItem->ConfigMetaId, "winged_helmet");
    EXPECT_EQ(ReadFixture("tests/meta/friends.json").size(), 6u);
    EXPECT_EQ(ReadFixture("tests/meta/crowd.json").size(), 122u);

    DataFolder folder;
    const auto file = folder.Path / "wrong.json";
    const std::pair<std::string, std::string> cases[] = {
        {R"("items": [{ "item": "short_sword" }])", R"([0]: items: unknown id "short_sword")"},
        {R"("crates": { "tin_crate": 1 })", R"([0]: crates: unknown id "tin_crate")"},
        {R"("flags": ["Never"])", R"([0]: flags: unknown id "Never")"},
        {R"("finishedTasks": ["slot_0"])", R"([0]: finishedTasks: unknown id "slot_0")"},
        {R"("sofft": 1)", R"([0]: unknown member "sofft")"},
        {R"("hard": -1)", "[0]: hard: expected 0 to 2147483647, found -1"},
        {R"("friends": ["00000000-0000-4000-8000-000000000002"])",
         "[0]: friends: expected the device of another account of this file"},
    };
    for (auto& [member, mistake] : cases)
    {
        Lib::Engine::Files::WriteWhole(file, R"({ "accounts": [{ "deviceGuid": "00000000-0000-4000-8000-000000000001",
            "name": "Olaf", )" + member + "}]}");
        try
        {
            ReadFixture(file);
            ADD_FAILURE() << member;
        }
        catch (const Lib::Engine::FormatError& error)
        {
            EXPECT_EQ(error.Message(), file.string() + ": accounts" + mistake);
        }
    }
}

}
