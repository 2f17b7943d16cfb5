/*
 * Sets up the tutorial battle from the game's config and from the start class chosen on the
 * device. Mode, scenario and death zone are read from the config on request. When a player is
 * added, CreateTutorialPlayer looks up his chosen class and has EquipmentFrom dress him; without a
 * usable choice he gets the look and equipment of the tutorial's config.
 */
#include "battle/foundation/model/tutorial_battle_params.h"

#include "config/app_settings/player_settings.h"
#include "config/battle_rules/tutorial_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/start_classes_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_configs.h"
#include "config/scenarios/death_zone_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_collection_config.h"
#include "config/scenarios/scenario_config.h"
#include "core/basis/string_enum.h"
#include "core/logging/debug_logger.h"
#include "engine/base/checked.h"

namespace Mechanic::Battle::Model
{

using namespace Api::Protocol::Message::HttpResponse::Models;
using namespace Impl::Shared::Configs;
using Lib::Engine::Deref;

// _tutorialConfig is read out of _gameConfig, so the class must declare _gameConfig first: members
// are initialised in the order of their declaration, not of this list.
TutorialBattleParams::TutorialBattleParams(std::string id, std::vector<std::string> flags)
    : IBattleParams(std::move(id), std::move(flags)),
      _gameConfig(GameConfigProvider::Instance().GetGameConfig()),
      _tutorialConfig(*_gameConfig.TutorialConfig)
{}

const GameModeConfig& TutorialBattleParams::GetGameMode() const
{
    return Deref(_gameConfig.ScenarioCollectionConfig->TutorialMode());
}

const ScenarioConfig& TutorialBattleParams::GetScenario() const { return Deref(GetGameMode().DefaultScenario()); }
const DeathZoneConfig& TutorialBattleParams::GetDeathZoneConfig() const { return *_gameConfig.TutorialDeathZone; }

// Only the id is used. What the server says of his profile, equipment, rating, team and flags has
// no effect in the tutorial.
void TutorialBattleParams::AddPlayerData(const Lib::Engine::Guid& playerId, const PlayerData&)
{
    Players.Set(playerId, CreateTutorialPlayer());
}

// Where a config is missing, he gets what everybody has.
static EquipmentData EquipmentFrom(const AWearableMetaItemConfig* head, const AWearableMetaItemConfig* body,
                                   const AWearableMetaItemConfig* legs, const EquipmentLevels& levels,
                                   const PlayerClassConfig* playerClass)
{
    // A part without a config stays unset and doesn't affect the others. The levels apply to the
    // items only; the class is made without one from here.
    EquipmentData equipment;
    if (head)
        equipment.HeadItem = InventoryItem::FromConfig(*head, levels.HeadLevel);
    if (body)
        equipment.BodyItem = InventoryItem::FromConfig(*body, levels.BodyLevel);
    if (legs)
        equipment.LegsItem = InventoryItem::FromConfig(*legs, levels.LegsLevel);
    if (playerClass)
        equipment.Class = InventoryPlayerClass::FromConfig(*playerClass);
    return equipment;
}

// None for an unknown name: devices keep the choices of older versions.
static const StartClassesConfig::StartClass* FindStartClass(const StartClassesConfig& classes, std::string_view name)
{
    // The name is looked up before the cast, so GetClass is asked only for values the enum
    // defines. The result points to the config's own entry, not to a copy.
    if (auto* type = Lib::Basis::EnumOf<StartClassType>().Find(name))
        return &classes.GetClass(StartClassType(type->Number));
    Lib::Engine::Logging::DebugLogger::LogError("TutorialBattleParams",
                                                Lib::Engine::Format("Unknown start class {0}", name));
    return nullptr;
}

PlayerBattleParams TutorialBattleParams::CreateTutorialPlayer() const
{
    PlayerBattleParams player;
    auto choice = App::Settings::PlayerSettings::GetPlayerStartClass();
    // Null for two reasons: nothing was chosen, or the chosen name is unknown. A start class
    // therefore implies that there is a choice, which the branch below relies on.
    auto* start = choice ? FindStartClass(*_gameConfig.StartClassesConfig, choice->StartClass) : nullptr;
    if (start)
    {
        player.Profile = {choice->Name, choice->PlayerType};
        // A chosen class starts with its items at the minimum levels, while the fallback below
        // takes the levels from the tutorial's config.
        player.Equipment = EquipmentFrom(start->HeadItemConfig.Config(), start->BodyItemConfig.Config(),
                                         start->LegsItemConfig.Config(), EquipmentLevels::GetMinLevelEquipment(),
                                         start->DefaultPlayerClass());
    }
    else
    {
        auto& tutorial = _tutorialConfig;
        // This also replaces the name and player type of a choice whose class is unknown, so a
        // saved name shows up only together with a valid class.
        player.Profile = {"TUTORIAL", BattleViewType::PlayerType::PlayerMale};
        player.Equipment =
            EquipmentFrom(tutorial.HeadItemConfig.Config(), tutorial.BodyItemConfig.Config(),
                          tutorial.LegsItemConfig.Config(), tutorial.EquipmentLevels, tutorial.PlayerClass.Config());
    }
    // League points, rating and team are still 0 and the flags empty, as neither branch sets them.
    return player;
}

}
