#include "engine_support/localization/localization_checks.h"

#include "engine/assets/content_checks.h"
#include "engine/base/format.h"
#include "engine/base/nearest_names.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/localization/localized_component.h"

#include <algorithm>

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
        content.ForEach<TextLabel>([&](TextLabel& label) { CheckLabel(content, label); });
        content.ForEach<LocalizationConfig>([&](LocalizationConfig& config) {
            content.ForEach<Component>([&](Component& component) { CheckKeys(content, component, config); });
        });
    });
}

}
