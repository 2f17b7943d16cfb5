#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/meta/tutorial_script.h"
#include "engine/assets/asset.h"

#include <string>

namespace Mechanic::Battle::Impl::Shared::Configs
{

struct SharedTutorialParams
{
    std::string StartBattleButtonName; // of the main screen's button, as a target

    static void Describe(Lib::Engine::TypeBuilder<SharedTutorialParams>& type);
};

// What every script has: whether it runs, and after which other one.
struct ATutorialParams
{
    bool IsEnabled = false;
    Profile::Model::TutorialScript PreviousScriptId{};

    static void Describe(Lib::Engine::TypeBuilder<ATutorialParams>& type);
};

struct BattleTutorialParams : ATutorialParams
{
    std::string BattleScenario; // the game mode in which it may begin

    static void Describe(Lib::Engine::TypeBuilder<BattleTutorialParams>& type);
};

struct ItemTutorialParams : ATutorialParams
{
    bool EnableLootBoxScenario = false;
    AWearableMetaItemConfig* Item = nullptr; // to be put on, or none

    static void Describe(Lib::Engine::TypeBuilder<ItemTutorialParams>& type);
};

struct LeagueTutorialParams : ATutorialParams
{
    bool EnableLeaguePanelScenario = false;
    PlayerClassConfig* Class = nullptr; // to be chosen, or none
    std::string LeagueStageMetaUid;     // whose gift is taken
    bool EnableBattleScenario = false;

    static void Describe(Lib::Engine::TypeBuilder<LeagueTutorialParams>& type);
};

struct FinishTutorialParams : ATutorialParams
{
    static void Describe(Lib::Engine::TypeBuilder<FinishTutorialParams>& type);
};

// The steps that lead a new player through the screens.
class MetaTutorialConfig : public Lib::Engine::Asset
{
public:
    SharedTutorialParams SharedParams;
    BattleTutorialParams FirstStepsTutorial;
    ItemTutorialParams ItemTutorial;
    LeagueTutorialParams LeagueTutorial;
    FinishTutorialParams FinishTutorial;

    static void Describe(Lib::Engine::TypeBuilder<MetaTutorialConfig>& type);
};

}
