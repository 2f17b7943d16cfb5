#include "battle/actors/monster_config.h"
#include "config/abilities/card_config.h"
#include "config/classes/player_class_config.h"
#include "config/content_checks.h"
#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_config.h"
#include "config/items/item_model_config.h"
#include "config/items/set_items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/battle_pass_task_config.h"
#include "config/meta/crate_config.h"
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
        content.ForEach<AWearableItemConfig>(checkBoth);
        content.ForEach<PlayerClassConfig>(checkBoth);
        content.ForEach<Actor::MonsterConfig>(
            [&](auto& monster) { check(monster, monster.GetActorNameKeyForRegExp()); });
        content.ForEach<SetItemsConfig>([&](auto& set) { check(set, "{{" + set.NameKey() + "}}"); });
        content.ForEach<AItemModelConfigBase>([&](auto& model) { check(model, "{{" + model.NameKey() + "}}"); });
        content.ForEach<ItemColorConfig>(
            [&](auto& color) { CheckKeysIn("{{" + color.NameKey() + "}}", content, color, "_metaUid", languages); });
        content.ForEach<CrateConfig>([&](auto& crate) { check(crate, "{{" + crate.Title() + "}}"); });
        content.ForEach<BattlePassTaskConfig>([&](auto& task) { check(task, "{{" + task.DescriptionKey() + "}}"); });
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
    Lib::Engine::ContentChecks::Add("full root config", &CheckRootIsFull);
}

}
