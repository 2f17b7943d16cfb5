/*
 * Enters the stat rows, item views, class views and loot cards into the type table that the caller
 * passes in, with one Add call for each type. The table is the only state it touches. Nested
 * records such as ItemLevelIndicator::IconInfo and ItemCardView::ItemGlowFX have a Describe of
 * their own but no entry here.
 */
#include "screens/cards/register_types.h"

#include "engine/describe/type_builder.h"
#include "screens/cards/appearance_icons.h"
#include "screens/cards/class_views.h"
#include "screens/cards/loot_cards.h"
#include "screens/cards/stat_views.h"
#include "screens/social/guide/tutorial_ui_target.h"

namespace App::Client::Meta::Views
{

void RegisterCardTypes(Lib::Engine::TypeTable& types)
{
    types.Add<TutorialUITarget>();
    types.Add<TutorialEventSystem>();

    types.Add<StatView>();
    types.Add<DiffElementView>();
    types.Add<DiffListView>();
    // StatListView names DiffListView as its base in its description, and the base goes in ahead
    // of it.
    types.Add<StatListView>();
    types.Add<ItemLevelIndicator>();
    types.Add<ItemStatsView>();

    types.Add<BaseItemView>();
    types.Add<SizeAndPositionByItemSlot>();
    types.Add<ArmorConfigView>();
    types.Add<MetaEntityView>();
    types.Add<SkillInfoBlockView>();
    types.Add<SimpleLeagueView>();

    types.Add<ColorIconView>();
    types.Add<ColorWithCountIconView>();
    types.Add<ItemModelIconView>();
    types.Add<ItemColorAndModelIconsView>();
    types.Add<ItemAppearanceCardView>();

    types.Add<MetaPlayerClassComponent>();
    types.Add<InventoryClassTokenProgressView>();
    types.Add<InventoryClassView>();
    types.Add<PlayerClassListItemView>();

    types.Add<CardGlowView>();
    types.Add<ItemCardView>();
    types.Add<PlayerClassCardView>();
    types.Add<PaintCardView>();
    types.Add<CurrencyCardView>();
    types.Add<ClassTokenCardView>();
    types.Add<BattlePassLevelsView>();
    types.Add<LootCardView>();
}

}
