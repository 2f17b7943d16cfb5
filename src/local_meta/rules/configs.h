#pragma once

#include "config/game_config/game_config.h"
#include "local_meta/account.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

class LocalMetaRules;
class StoreProductConfig;

}

// The configs as one account sees them. Each of these makes the account's A/B flags those of the process, so what is
// reached through the result is right until another account is asked about. Unknown ids give none.
namespace App::LocalMeta
{

const Configs::GameConfig& GameOf(const Account& account);
const Configs::LocalMetaRules& RulesOf(const Account& account);

// those that all players of a battle must share
std::vector<std::string> HardBattleFlagsOf(const Account& account);

// only what accounts can own
const Configs::AWearableMetaItemConfig* FindItemConfig(const Account& account, std::string_view id);
const Configs::AItemModelConfigBase* FindModelConfig(const Account& account, std::string_view id);
const Configs::PlayerClassConfig* FindClassConfig(const Account& account, std::string_view id);
const Configs::CrateConfig* FindCrateConfig(const Account& account, std::string_view id);
const Configs::StoreProductConfig* FindProductConfig(const Account& account, std::string_view id);

}
