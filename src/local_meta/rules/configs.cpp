#include "local_meta/rules/configs.h"

#include "config/ab/flag_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_model_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/crates_config.h"
#include "config/meta/find_config.h"
#include "config/meta/local_meta_rules.h"
#include "config/meta/store_config.h"
#include "config/resources/resource_provider.h"

namespace App::LocalMeta
{

using namespace Configs;
using Mechanic::ABConfigContext;

const GameConfig& GameOf(const Account& account)
{
    if (ABConfigContext::Flags() != account.Flags)
        ABConfigContext::SetClientFlags(account.Flags);
    return GameConfigProvider::Instance().GetGameConfig();
}

const LocalMetaRules& RulesOf(const Account& account)
{
    GameOf(account);
    auto rules =
        Lib::Engine::Resources::ResourceProvider::Instance().GetResourcesWithABFlags<LocalMetaRules>(account.Flags);
    if (rules.empty())
        throw Lib::Engine::InvalidOperationError("The content has no LocalMetaRules.");
    return *rules.front();
}

std::vector<std::string> HardBattleFlagsOf(const Account& account)
{
    return Mechanic::FlagConfigsProvider::Instance().FilterByAnyOfTags(account.Flags,
                                                                       Mechanic::FlagConfig::Tag::Battle);
}

// The look-ups of ItemsConfig and StoreConfig won't do here: they keep the flags of whoever asked first.

const AWearableMetaItemConfig* FindItemConfig(const Account& account, std::string_view id)
{
    for (auto* item : GameOf(account).Items->GetAllMetaConfigs())
        if (item->MetaUid == id)
            return item;
    return nullptr;
}

const AItemModelConfigBase* FindModelConfig(const Account& account, std::string_view id)
{
    for (auto* item : GameOf(account).Items->GetAllMetaConfigs())
        if (auto* model = item->DefaultModelConfigBase(); model && model->MetaUid == id)
            return model;
    return nullptr;
}

const StoreProductConfig* FindProductConfig(const Account& account, std::string_view id)
{
    return Mechanic::FindConfig(GameOf(account).StoreConfig->ProductReferences(), &StoreProductConfig::MetaUid, id);
}

const PlayerClassConfig* FindClassConfig(const Account& account, std::string_view id)
{
    return GameOf(account).Classes->GetPlayerClassByMetaUid(id);
}

const CrateConfig* FindCrateConfig(const Account& account, std::string_view id)
{
    return GameOf(account).CratesConfig->GetConfigByMetaUid(id);
}

}
