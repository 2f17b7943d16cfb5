#include "core/basis/process_services.h"
#include "engine/base/files.h"
#include "engine_support/localization/csv_writer.h"
#include "engine_support/localization/helper.h"
#include "engine_support/localization/language_config.h"
#include "engine_support/localization/localization_manager.h"
#include "tests/engine_support/localization/spoken_languages.h"
#include "tests/support/recorded_log.h"

#include <filesystem>
#include <unistd.h>

using namespace Lib::Localization;
using Lib::Engine::SystemLanguage;
using Lib::Engine::TimeSpan;

namespace
{

class Localization : public testing::Test
{
protected:
    Localization() { Languages.Choose(SystemLanguage::English); }

    std::string Show(std::string_view text, const NamedParameters& parameters = {})
    {
        return LocalizationManager::Instance().LocalizeTextWithParams(text, true, parameters);
    }

    SpokenLanguages Languages;
};

}

TEST(Plural, FollowsTheTableOfTheLanguage)
{
    struct
    {
        SystemLanguage Language;
        std::vector<std::int64_t> One, Few, Many, Other;
    } cases[] = {
        {SystemLanguage::English, {0, 1}, {}, {}, {2, 11, 21, -1}},
        {SystemLanguage::Polish, {1}, {2, 3, 4, 32, 102}, {}, {0, 5, 12, 22, 24, 112, -2}},
        {SystemLanguage::Russian,
         {1},
         {2, 4, 22, 102},
         {0, 5, 10, 11, 12, 14, 19, 20, 25, 111, -20},
         {21, 101, -1, -12}},
        {SystemLanguage::German, {}, {}, {}, {0, 1, 2}},
    };
    for (auto& c : cases)
    {
        auto expect = [&](const std::vector<std::int64_t>& counts, std::string_view suffix) {
            for (auto count : counts)
                EXPECT_EQ(LocalizationConfig::GetPlural(c.Language, count), suffix)
                    << static_cast<int>(c.Language) << " " << count;
        };
        expect(c.One, ".one");
        expect(c.Few, ".few");
        expect(c.Many, ".many");
        expect(c.Other, ".other");
    }
    EXPECT_EQ(LocalizationConfig::GetPlural(SystemLanguage::Russian, std::nullopt), "");
}

TEST_F(Localization, FillsTextsWithTranslationsAndParameters)
{
    Languages.English.SetContent({{"title", "Title", ""},
                                  {"only.english", "English", ""},
                                  {"kills.one", "kill", ""},
                                  {"kills.other", "kills", ""},
                                  {"inner", "[COUNT] and {{title}}", ""},
                                  {"title", "a second row", ""}});
    Languages.Russian.SetContent(
        {{"title", "Titul", ""}, {"empty", "", ""}, {"kills", "?", ""}, {"kills.many", "ubiystv", ""}});
    struct
    {
        SystemLanguage Language;
        const char* Text;
        NamedParameters Parameters;
        const char* Expected;
    } cases[] = {
        {SystemLanguage::English, "{{title}} [A]{{title}}", {{"[A]", "-"}}, "Title -Title"},
        {SystemLanguage::English, "{{{title}}} {{no-key}} {{}} {{title", {}, "{Title} {{no-key}} {{}} {{title"},
        {SystemLanguage::Russian, "{{title}} {{only.english}}", {}, "Titul English"},
        {SystemLanguage::Russian, "<{{empty}}>", {}, "<>"},
        {SystemLanguage::English, "[COUNT] {{kills}}", {{"[COUNT]", "1"}}, "1 kill"},
        {SystemLanguage::Russian, "[KILLS_COUNT] {{kills}}", {{"[KILLS_COUNT]", "<b>5</b>"}}, "<b>5</b> ubiystv"},
        {SystemLanguage::Russian, "{{kills}}", {{"[COUNT_KILLS]", "5"}}, "?"},
        // a translation's parameters are filled, its keys are not
        {SystemLanguage::English, "{{inner}}", {{"[X]", ""}, {"[COUNT]", "x"}}, "x and {{title}}"},
        // the key as it stands in the text
        {SystemLanguage::English, "{{none}}", {}, "<color=red> {{none}} </color>"},
    };
    RecordedLog log;
    for (auto& c : cases)
    {
        Languages.Choose(c.Language);
        EXPECT_EQ(Show(c.Text, c.Parameters), c.Expected);
    }
    auto noted = [&](const std::string& line) { return std::ranges::count(log.Lines(), line); };
    EXPECT_EQ(noted("Error: [Can't parse localization parameter [COUNT] as long (x)]"), 1);
    EXPECT_EQ(noted("Warning: Language English can't find value by given key none. Returning default: <color=red> "
                    "{{none}} </color>"),
              1);

    Lib::Basis::ProcessServices::Instance().IsReleaseBuild = [] { return true; };
    EXPECT_EQ(Show("<{{none}}>"), "<>");
    EXPECT_EQ(LocalizationManager::Instance().LocalizeKey("none", "or else", false), "or else");
}

TEST_F(Localization, RefusesLanguagesWithoutConfig)
{
    auto& manager = LocalizationManager::Instance();
    int changes = 0;
    manager.CurrentLanguageChanged.Add([&] { ++changes; });
    RecordedLog log;

    manager.SetCurrentLanguage(SystemLanguage::Russian);
    manager.SetCurrentLanguage(SystemLanguage::Russian);
    manager.SetCurrentLanguage(SystemLanguage::Thai);
    manager.SetCurrentLanguageConfig(nullptr);
    EXPECT_EQ(manager.CurrentLanguage(), SystemLanguage::Russian);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(log.Lines(),
              (std::vector<std::string>{"Error: [Lib.Localization.LocalizationManager]: Attempt to set language that "
                                        "isn't configured in LocalizationConfig: Thai",
                                        "Error: [Lib.Localization.LocalizationManager]: Attempt to set a null "
                                        "LanguageConfig."}));
}

TEST_F(Localization, ShowsDurations)
{
    Languages.English.SetContent(
        {{"terms.d", "d", ""}, {"terms.h", "h", ""}, {"terms.min", "m", ""}, {"terms.sec", "s", ""}});
    using enum Helper::TimeUnit;
    struct
    {
        Helper::TimeUnit Precision;
        double Seconds;
        const char* Expected;
    } cases[] = {
        {Day, 25 * 3600, "2d"},     {Hour, 24 * 3600, "1d 0h"}, {Hour, 3601, "2h"},
        {Minute, 106'200, "1d 5h"}, {Minute, 7500, "2h 5m"},    {Minute, 90, "2m"},
        {Seconds, 3600, "1h 0m"},   {Seconds, 60, "1m 0s"},     {Seconds, 59.9, "59s"},
    };
    for (auto& c : cases)
        EXPECT_EQ(Helper::ToLocalizedString(TimeSpan::FromSeconds(c.Seconds), c.Precision), c.Expected) << c.Seconds;
}

TEST(Translations, AreExportedForTranslators)
{
    Translation table;
    table.SetContent({{"plain", "text", ""},
                      {"tags", "<b>fat</b> <B>", "a, b"},
                      {"quotes", "say \"hi\"", " "},
                      {"semicolon", "a;b", ""}});
    auto path = std::filesystem::temp_directory_path() / ("translations" + std::to_string(getpid()));

    CSVWriter::Export(table, path, true);
    EXPECT_EQ(Lib::Engine::Files::ReadText(path),
              "KEY,TRANSLATION,COMMENT\n"
              "plain,text,\n"
              "tags,[NOTRANSLATE]<b>[/NOTRANSLATE]fat[NOTRANSLATE]</b>[/NOTRANSLATE] <B>,\"a, b\"\n"
              "quotes,\"say \"\"hi\"\"\",\n"
              "semicolon,a;b,\n");

    // and what comes back from them
    const std::string cells[] = {"tags", "[NOTRANSLATE]<b>[/NOTRANSLATE]fett"};
    EXPECT_EQ(Translation::TranslationRow::FromCells(cells).Translation, "<b>fett");

    table.ExportDelimiter = ";";
    CSVWriter::Export(table, path, false);
    EXPECT_TRUE(Lib::Engine::Files::ReadText(path).ends_with("semicolon;\"a;b\";\n"));
    std::filesystem::remove(path);
}
