#include "engine_support/localization/localization_checks.h"

#include "engine/assets/content_checks.h"
#include "engine/base/format.h"
#include "engine/base/nearest_names.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/localization/localized_component.h"

#include <algorithm>
#include <map>
#include <regex>
#include <set>

namespace Lib::Localization
{

using namespace Engine;

namespace
{

// A text that counts something has only the forms of its key.
bool Knows(const LanguageConfig& language, const std::string& key)
{
    return std::ranges::any_of(language.Translations(), [&](Translation* table) {
        return table && (table->GetDataByKey(key) ||
                         table->GetDataByKey(key + std::string(LocalizationConfig::GetPlural(language.Language, 1))));
    });
}

std::string Joined(const std::set<std::string>& words)
{
    std::string text;
    for (auto& word : words)
        text += (text.empty() ? "" : " ") + word;
    return text.empty() ? "none" : text;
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

// [MAX] and {0}, by key. All forms of a text that counts have one key.
std::map<std::string, std::set<std::string>> GapsOf(const LanguageConfig& language)
{
    static const std::regex form(R"(\.(one|few|many|other)$)"), gap(R"(\[\w+\]|\{\d+\})");
    std::map<std::string, std::set<std::string>> gaps;
    for (auto* table : language.Translations())
        if (table)
            for (auto& row : table->Content())
            {
                auto& known = gaps[std::regex_replace(row.Key, form, "")];
                for (std::sregex_iterator found(row.Translation.begin(), row.Translation.end(), gap), end; found != end;
                     ++found)
                    known.insert(found->str());
            }
    return gaps;
}

// Else a player reads "2 to [MAXX] gold".
void CheckGaps(ContentInspection& content, const LocalizationConfig& languages)
{
    std::map<std::string, std::set<std::string>> first;
    for (auto* language : languages.LanguagesSettings)
        if (language)
            for (auto& [key, gaps] : GapsOf(*language))
                if (auto& others = first.try_emplace(key, gaps).first->second; others != gaps)
                    content.Report(*language, key,
                                   Format("the placeholders of the first language, {0}", Joined(others)), Joined(gaps));
}

// A text that counts needs a form for each number.
void CheckForms(ContentInspection& content, const LanguageConfig& language)
{
    for (auto& key : KeysOf(language))
        if (key.ends_with(LocalizationConfig::SUFFIX_ONE))
            for (int count : {2, 5, 21})
            {
                auto form = key.substr(0, key.size() - LocalizationConfig::SUFFIX_ONE.size());
                form += LocalizationConfig::GetPlural(language.Language, count);
                if (std::ranges::none_of(language.Translations(),
                                         [&](auto* table) { return table && table->GetDataByKey(form); }))
                    content.Report(language, form, Format("a text for the number {0}", count), "none");
            }
}

void CheckKeys(ContentInspection& content, Component& component, const LocalizationConfig& languages)
{
    const auto whole = component.Whole();
    for (auto& field : whole.Class->Order)
        if (field.Row->Stored && field.Row->Type == TypePointer<std::string>)
            CheckKeysIn(*reinterpret_cast<const std::string*>(static_cast<char*>(whole.Object) + field.Offset), content,
                        component, field.Row->FileName(), languages);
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
        content.ForEach<LanguageConfig>([&](LanguageConfig& language) { CheckForms(content, language); });
        content.ForEach<TextLabel>([&](TextLabel& label) { CheckLabel(content, label); });
        content.ForEach<LocalizationConfig>([&](LocalizationConfig& config) {
            content.ForEach<Component>([&](Component& component) { CheckKeys(content, component, config); });
            CheckGaps(content, config);
        });
    });
}

}
