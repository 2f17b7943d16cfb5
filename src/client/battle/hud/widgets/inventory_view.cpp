/*
 * Fills a strip of slots with the sprites and colours of the worn items, matched by index, each
 * time data arrive.
 */
#include "client/battle/hud/widgets/inventory_view.h"

#include "config/ab/feature_switcher.h"
#include "config/items/wearable_item_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"

namespace App::Client::Battle::Views
{

void InventoryViewItem::Init(Ref<Sprite> sprite, const Color& gradeColor)
{
    _icon->SetSprite(sprite);
    _grade->SetColor(gradeColor);
}

void InventoryViewItem::Describe(TypeBuilder<InventoryViewItem>& type)
{
    type.Define<SceneBehaviour>({FIELD(_icon, .Required = true), FIELD(_grade, .Required = true)});
}

void InventoryView::DataReadyHandler()
{
    const auto& items = ViewModel().ItemConfigs();
    // The shorter list sets the end: with five items and four slots the fifth is left out. Slots
    // without an item or a loaded config keep what they showed.
    for (std::size_t i = 0; i < std::min(items.size(), _itemViews.size()); ++i)
        if (const auto* config = items[i].ItemConfig.Resource())
            _itemViews[i]->Init(config->Sprite(), config->Color());

    // Calling back() on an empty list is undefined, hence the test.
    if (!_itemViews.empty())
        _itemViews.back()->Node().SetActive(Shared::ABTesting::FeatureSwitcher::AllowTwoWeaponSlots());
}

void InventoryView::Describe(TypeBuilder<InventoryView>& type) { type.Define<SceneBehaviour>({FIELD(_itemViews)}); }

}
