#include "config/meta/authors_choices.h"

#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/meta/battle_pass_events.h"
#include "config/meta/league_config.h"
#include "config/meta/store_hints.h"
#include "config/stats/stat_type.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/type_table.h"
#include "engine_support/localization/language_config.h"
#include "engine_support/localization/translation.h"
#include "engine_support/scene/ab_parsing.h"

#include <fmt/format.h>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using namespace Lib::Engine;

// A text that counts something has only the forms of its key.
static std::string LabelOf(const Lib::Localization::LanguageConfig& language, const std::string& key)
{
    for (auto& form : {key, key + ".one"})
        for (auto* table : language.Translations())
            if (auto* text = table ? table->GetDataByKey(form) : nullptr)
                return *text;
    return "";
}

// once each, without variants
static std::vector<const PlayerClassConfig*> GetAllClassesFromSets(AssetStore& content)
{
    std::vector<const PlayerClassConfig*> classes;
    ContentInspection(content, {}).ForEach<PlayerClassSetConfig>([&](auto& set) {
        for (auto& entry : set.Classes)
            if (auto* config = entry.DefaultConfig();
                config && !ABParsing::GetABFlag(*config) && std::ranges::count(classes, config) == 0)
                classes.push_back(config);
    });
    return classes;
}

static std::vector<std::string> GetAllLeagueIds(AssetStore& content)
{
    std::vector<std::string> ids;
    ContentInspection(content, {}).ForEach<LeagueConfig>([&](auto& config) {
        for (auto& league : config.Leagues)
            if (std::ranges::count(ids, league.MetaUid) == 0)
                ids.push_back(league.MetaUid);
    });
    return ids;
}

std::string ListAuthorsChoices(const Lib::Localization::LanguageConfig& english, AssetStore& content)
{
    std::string text;
    auto line = [&](std::string_view choice, std::string_view label) {
        text += fmt::format("  {:42}{}\n", choice, label);
    };

    text += "Hints\n";
    for (std::string_view hint : StoreProductDescriptionWithHints::HINTS)
        line("{{" + std::string(hint) + "}}", LabelOf(english, std::string(hint)));

    text += "Keys of hints\n ";
    for (auto key : KeyDescription::KEYS)
        text += " " + std::string(key);

    text += "\nGrades\n";
    for (auto [label, grade] : KeyDescription::GRADES)
        line(grade, label);

    text += "Kinds of events\n";
    for (auto* kind : Types().All())
        if (kind->New && kind->Is(TypeOf<ABattlePassEvent>()))
        {
            // all kinds derive from it alone, so it lies at their start
            const std::unique_ptr<ABattlePassEvent> event(static_cast<ABattlePassEvent*>(kind->New()));
            line(kind->Name, event->EditorDescription());
        }

    text += "Classes\n";
    for (auto* config : GetAllClassesFromSets(content))
        line(config->Name(), config->MetaUid);

    text += "Leagues\n ";
    for (auto& id : GetAllLeagueIds(content))
        text += " " + id;

    text += "\nStats, by their modifiers\n";
    for (auto& stat : TypePointer<StatType>->Enum->Values)
        line(stat.Text, stat.Name);
    return text;
}

}
