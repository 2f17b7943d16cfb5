#include "battle/actors/monster_config.h"
#include "config/abilities/card_config.h"
#include "config/classes/player_class_config.h"
#include "config/content_checks.h"
#include "config/game_config/game_config.h"
#include "config/items/item_config.h"
#include "config/items/set_items_config.h"
#include "config/meta/battle_pass_config.h"
#include "config/meta/battle_pass_task_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/local_meta_rules.h"
#include "config/meta/notification_config.h"
#include "config/meta/offers_config.h"
#include "config/meta/store_config.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/members.h"
#include "engine_support/localization/localization_checks.h"
#include "engine_support/localization/localization_config.h"

namespace Mechanic
{

using namespace Battle::Impl::Shared::Configs;
using namespace Lib::Localization;

static void CheckArt(Lib::Engine::ContentInspection& content)
{
    content.ForEach<Actor::ActorConfig>([&](auto& actor) {
        if (!actor.Blueprint)
            content.Report(actor, "Blueprint", "a model", "none");
    });
    content.ForEach<IItemConfig>([&](auto& item) {
        if (!item.Sprite())
            content.Report(item, "_sprite", "an icon", "none");
    });
    // nobody sees the cards of monsters
    content.ForEach<PlayerClassConfig>([&](auto& playerClass) {
        for (auto& skill : playerClass.Skills)
            if (auto* card = skill.DefaultConfig(); card && !card->Sprite())
                content.Report(*card, "_sprite", "an icon", "none");
    });
}

// Their keys are made of ids, so no file names them.
static void CheckNames(Lib::Engine::ContentInspection& content)
{
    content.ForEach<LocalizationConfig>([&](auto& languages) {
        const auto check = [&](auto& config, const std::string& text) {
            CheckKeysIn(text, content, config, "_localizationId", languages);
        };
        const auto checkBoth = [&](auto& config) {
            check(config, "{{" + config.NameKey() + "}}{{" + config.DescriptionKey() + "}}");
        };
        content.ForEach<CardConfig>(checkBoth);
        content.ForEach<IItemConfig>(checkBoth);
        content.ForEach<PlayerClassConfig>(checkBoth);
        content.ForEach<Actor::MonsterConfig>(
            [&](auto& monster) { check(monster, monster.GetActorNameKeyForRegExp()); });
        content.ForEach<SetItemsConfig>([&](auto& set) { check(set, "{{" + set.NameKey() + "}}"); });
        content.ForEach<CrateConfig>([&](auto& crate) { check(crate, "{{" + crate.Title() + "}}"); });
        content.ForEach<BattlePassTaskConfig>([&](auto& task) { check(task, "{{" + task.DescriptionKey() + "}}"); });
    });
}

// No label names these texts either.
static void CheckMetaTexts(Lib::Engine::ContentInspection& content)
{
    content.ForEach<LocalizationConfig>([&](auto& languages) {
        const auto check = [&](auto& config, std::string_view member, const std::string& text) {
            CheckKeysIn(text, content, config, member, languages);
        };
        content.ForEach<BattlePassSeasonConfig>(
            [&](auto& season) { check(season, "TitleKey", "{{" + season.TitleKey + "}}"); });
        content.ForEach<OfferTemplateContentTypeConfig>(
            [&](auto& kind) { check(kind, "_localizedText", kind.LocalizedText); });
        content.ForEach<NotificationConfig>([&](auto& config) {
            for (auto* group : config.AllGroups())
                for (auto& one : group->Notifications)
                    if (auto* notification = dynamic_cast<const NotificationConfig::ANotification*>(one.get()))
                        check(config, "TextKey", "{{" + notification->TextKey + "}}");
        });
        content.ForEach<LocalMetaRules>([&](auto& rules) {
            for (auto& offer : rules.Offers)
            {
                check(rules, "Offers.TitleKey", "{{" + offer.TitleKey + "}}");
                for (auto& [element, key] : offer.TextKeys)
                    check(rules, "Offers.TextKeys", "{{" + key + "}}");
            }
        });
        content.ForEach<StoreProductConfig>([&](auto& product) {
            check(product, "_title", product.Title());
            for (auto& hints : product.HintsDescriptionForFlags)
                for (auto* lines : {&hints.AlwaysDrops, &hints.ChancedDrops})
                    for (auto& line : *lines)
                    {
                        check(product, "HintsDescriptionForFlags", line.Hint);
                        for (auto& parameter : line.HintParams)
                            check(product, "HintsDescriptionForFlags",
                                  parameter.IsGrade ? parameter.Grade : parameter.Value);
                    }
        });
    });
}

// The code reads its references unchecked.
static void CheckRootIsFull(Lib::Engine::ContentInspection& content)
{
    content.ForEach<GameConfig>([&](GameConfig& config) {
        for (auto& field : Lib::Engine::TypeOf<GameConfig>().Fields)
            if (field.Type->Kind == Lib::Engine::TypeKind::Reference &&
                !field.Type->Pointer->Get(Lib::Engine::Member(&config, field).Data()))
                content.Report(config, field.FileName(), "a config", "none");
    });
}

void AddWholeGameChecks()
{
    Lib::Engine::ContentChecks::Add("art", &CheckArt);
    Lib::Engine::ContentChecks::Add("names", &CheckNames);
    Lib::Engine::ContentChecks::Add("texts of the menus", &CheckMetaTexts);
    Lib::Engine::ContentChecks::Add("full root config", &CheckRootIsFull);
}

}
