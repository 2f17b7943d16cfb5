#include "engine_support/localization/localization_checks.h"

#include "engine/assets/content_checks.h"
#include "engine/base/format.h"
#include "engine/base/nearest_names.h"
#include "engine/describe/members.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/localization/localized_component.h"

#include <algorithm>
#include <set>

namespace Lib::Localization
{

using namespace Engine;

namespace
{

// A text that counts something has only the forms of its key.
bool Knows(const LanguageConfig& language, const std::string& key)
{
    return language.FindTranslation(key) ||
           language.FindTranslation(key + std::string(LocalizationConfig::GetPlural(language.Language, 1)));
}

std::vector<std::string> KeysOf(const LanguageConfig& language)
{
    std::vector<std::string> keys;
    for (auto* table : language.Translations())
        if (table)
            for (auto& row : table->Content())
                keys.push_back(row.Key);
    return keys;
}

// One fault for a key, however many languages lack it.
void CheckKey(ContentInspection& content, const Object& owner, std::string_view member, const std::string& key,
              const std::vector<LanguageConfig*>& languages)
{
    std::string lacking, hint;
    for (auto* language : languages)
    {
        if (!language || Knows(*language, key))
            continue;
        lacking += Format("{0}{1}", lacking.empty() ? "" : " and ", language->Language);
        if (hint.empty())
            hint = NearestHint(key, KeysOf(*language));
    }
    if (!lacking.empty())
        content.Report(owner, member, "a key of the " + lacking + " texts", '"' + key + '"' + hint);
}

// "days" for "days.few"
std::string_view WithoutForm(std::string_view key)
{
    for (auto form : {LocalizationConfig::SUFFIX_ONE, LocalizationConfig::SUFFIX_FEW, LocalizationConfig::SUFFIX_MANY,
                      LocalizationConfig::SUFFIX_OTHER})
        if (key.ends_with(form))
            return key.substr(0, key.size() - form.size());
    return key;
}

// "[MIN] {0}". One thing may go without its number.
std::string GapsIn(std::string_view text, bool isOne)
{
    std::set<std::string_view> gaps;
    for (auto start = text.find_first_of("[{"); start != text.npos; start = text.find_first_of("[{", start + 1))
        if (auto gap = text.substr(start, text.find_first_of("]}", start) + 1 - start);
            !isOne || !gap.ends_with("COUNT]"))
            gaps.insert(gap);
    std::string all;
    for (auto gap : gaps)
        all += (all.empty() ? "" : " ") + std::string(gap);
    return all.empty() ? "none" : all;
}

// Else a player reads "2 to [MAXX] gold".
void CheckGaps(ContentInspection& content, const Translation& table, const LanguageConfig& original)
{
    for (auto& row : table.Content())
    {
        auto* model = original.FindTranslation(row.Key);
        if (!model)
            model = original.FindTranslation(std::string(WithoutForm(row.Key)) += LocalizationConfig::SUFFIX_OTHER);
        if (!model)
            continue;
        const bool isOne = row.Key.ends_with(LocalizationConfig::SUFFIX_ONE);
        const auto expected = GapsIn(*model, isOne), found = GapsIn(row.Translation, isOne);
        if (found != expected)
            content.Report(table, row.Key, Format("the placeholders of the {0} text, {1}", original.Language, expected),
                           found);
    }
}

// A text that counts needs all forms of its language: where one is lacking, a player reads nothing.
void CheckForms(ContentInspection& content, const Translation& table, const LanguageConfig& language,
                const LocalizationConfig& languages)
{
    const auto counts = [&](const std::string& key) {
        return std::ranges::any_of(languages.LanguagesSettings, [&](auto* one) {
            return one && one->FindTranslation(key + std::string(LocalizationConfig::SUFFIX_ONE));
        });
    };
    std::set<std::string> needed;
    for (auto& row : table.Content())
        if (const std::string key(WithoutForm(row.Key)); key != row.Key && counts(key))
            for (int count : {1, 2, 5, 21})
                needed.insert(key + std::string(LocalizationConfig::GetPlural(language.Language, count)));
    for (auto& key : needed)
        if (!language.FindTranslation(key))
            content.Report(table, key, "this form of the text too", "none");
}

// A member that is called ...Key holds the key of a text, any other may hold {{keys}}.
void CheckTexts(ContentInspection& content, Object& owner, const LocalizationConfig& languages)
{
    VisitTexts(WholeOf(owner), [&](const std::string& text, const Field& member) {
        // lists of mere texts are samples
        if (!member.Stored || member.Type->Kind == TypeKind::List)
            return;
        const std::string_view name = member.FileName();
        if (!name.ends_with("Key") && !name.ends_with("Keys"))
            CheckKeysIn(text, content, owner, name, languages);
        else if (!text.empty())
            CheckKey(content, owner, name, text, languages.LanguagesSettings);
    });
}

void CheckLabel(ContentInspection& content, TextLabel& label)
{
    const auto keys = LocalizationManager::KeysIn(label.Caption());
    if (!keys.empty() && !label.Node().FindComponent<LocalizedComponent>())
        content.Report(label, "text", "a localized component beside a label with " + std::string(keys.front()), "none");
}

}

void CheckKeysIn(const std::string& text, ContentInspection& content, const Object& owner, std::string_view member,
                 const LocalizationConfig& languages)
{
    for (auto key : LocalizationManager::KeysIn(text))
        CheckKey(content, owner, member, std::string(key.substr(2, key.size() - 4)), languages.LanguagesSettings);
}

void AddLocalizationChecks()
{
    ContentChecks::Add("keys", [](ContentInspection& content) {
        content.ForEach<TextLabel>([&](TextLabel& label) { CheckLabel(content, label); });
        content.ForEach<LocalizationConfig>([&](LocalizationConfig& languages) {
            content.ForEach<Component>([&](auto& component) { CheckTexts(content, component, languages); });
            content.ForEach<Asset>([&](auto& asset) {
                if (!dynamic_cast<Translation*>(&asset))
                    CheckTexts(content, asset, languages);
            });
            for (auto* language : languages.LanguagesSettings)
                for (auto* table : language ? language->Translations() : std::vector<Translation*>())
                    if (table)
                    {
                        CheckForms(content, *table, *language, languages);
                        if (auto* original = languages.DefaultLanguageConfig())
                            CheckGaps(content, *table, *original);
                    }
        });
    });
}

}
