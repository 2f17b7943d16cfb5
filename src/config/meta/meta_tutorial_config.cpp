/*
 * Describes the tutorial settings to the engine: the shared parameters, a common base for the
 * scripts, and for each script a struct with its own fields. MetaTutorialConfig holds one of each
 * struct by value, apart from the base. The order of the scripts isn't set by the order of the
 * fields but by the PreviousScriptId in each.
 */
#include "config/meta/meta_tutorial_config.h"

#include "config/ab/ab_config.h"
#include "config/classes/player_class_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic
{

void Profile::Model::Describe(Lib::Engine::EnumBuilder<TutorialScript>& values)
{
    values.Define({VALUE(None), VALUE(Items), VALUE(League), VALUE(Battle), VALUE(Finish)});
}

namespace Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

void SharedTutorialParams::Describe(TypeBuilder<SharedTutorialParams>& type)
{
    type.Define({FIELD(StartBattleButtonName)});
}

void ATutorialParams::Describe(TypeBuilder<ATutorialParams>& type)
{
    // The four script types take these two fields over by naming this type as their base.
    // IsEnabled is false by default.
    type.Define({FIELD(IsEnabled), FIELD(PreviousScriptId)});
}

void BattleTutorialParams::Describe(TypeBuilder<BattleTutorialParams>& type)
{
    type.Define<ATutorialParams>({FIELD(BattleScenario)});
}

void ItemTutorialParams::Describe(TypeBuilder<ItemTutorialParams>& type)
{
    type.Define<ATutorialParams>({FIELD(EnableLootBoxScenario), FIELD(Item)});
}

void LeagueTutorialParams::Describe(TypeBuilder<LeagueTutorialParams>& type)
{
    type.Define<ATutorialParams>(
        {FIELD(EnableLeaguePanelScenario), FIELD(Class), FIELD(LeagueStageMetaUid), FIELD(EnableBattleScenario)});
}

// Has no fields of its own, but must still name the base to have IsEnabled and PreviousScriptId.
void FinishTutorialParams::Describe(TypeBuilder<FinishTutorialParams>& type) { type.Define<ATutorialParams>({}); }

void MetaTutorialConfig::Describe(TypeBuilder<MetaTutorialConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({FIELD(SharedParams), FIELD(FirstStepsTutorial), FIELD(ItemTutorial),
                                                FIELD(LeagueTutorial), FIELD(FinishTutorial)});
}

}

}
