/*
 * Enters the component types of the inventory screens into the engine's type table, with one Add
 * for each type. The blocks follow the screens: appearance, item list, improvement, then classes
 * and stats. The table belongs to the caller and is used only during the call.
 */
#include "screens/inventory/register_types.h"

#include "engine/describe/type_builder.h"
#include "screens/inventory/appearance/appearance_mode_switch_presenter.h"
#include "screens/inventory/appearance/item_remodeling_presenter.h"
#include "screens/inventory/appearance/item_repainting_presenter.h"
#include "screens/inventory/classes/class_level_up_views.h"
#include "screens/inventory/classes/class_selection_presenter.h"
#include "screens/inventory/improvement/meta_improvement_presenter.h"
#include "screens/inventory/list/meta_inventory_presenter.h"
#include "screens/inventory/stats/player_stats_presenter.h"

namespace App::Client::Meta::Views
{

// Nothing remembers an earlier call, so calling it twice on one table runs every Add twice.
void RegisterInventoryTypes(Lib::Engine::TypeTable& types)
{
    // The shared types, whose names start with A, are added ahead of the repaint and remodel ones.
    types.Add<AppearanceModeSwitchPresenter>();
    types.Add<AConfirmationSlotView>();
    types.Add<AConfirmPopupPresenter>();
    types.Add<AAppearancePanelPresenter>();
    types.Add<SelectableColorItemView>();
    types.Add<RepaintConfirmationSlotView>();
    types.Add<RepaintConfirmPopupPresenter>();
    types.Add<ItemRepaintingPresenter>();
    types.Add<SelectableModelIconView>();
    types.Add<RemodelConfirmationSlotView>();
    types.Add<RemodelConfirmPopupPresenter>();
    types.Add<ItemRemodelingPresenter>();

    // The list is kept by hand: a type left out here still compiles, so a new component needs its
    // own line.
    types.Add<MetaCardView>();
    types.Add<ItemMetaCardView>();
    types.Add<ItemInfoBlockView>();
    types.Add<MetaInventoryPresenter>();

    types.Add<ItemLevelView>();
    types.Add<AnimatedProgressBarView>();
    types.Add<ImprovementProgressView>();
    types.Add<ItemNextLevelDiffView>();
    types.Add<AIngredientView>();
    types.Add<IngredientDetailedView>();
    types.Add<IngredientSimpleView>();
    types.Add<IngredientsScrollAdapter>();
    types.Add<MetaImprovementPresenter>();

    // Classes and player stats share this last block.
    types.Add<ClassStatDiffView>();
    types.Add<ClassLevelDiffStatListView>();
    types.Add<ClassLevelUpResultModalView>();
    types.Add<ClassLevelUpModalView>();
    types.Add<ClassSelectionInfoView>();
    types.Add<ClassSelectionPresenter>();
    types.Add<PlayerStatsPresenter>();
}

}
