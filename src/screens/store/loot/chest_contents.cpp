#include "screens/store/loot/chest_contents.h"

#include "config/classes/player_class_config.h"
#include "config/items/item_color_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/loot_drop_table.h"
#include "config/meta/crate_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine_support/pooling/object_pool.h"
#include "screens/cards/loot_cards.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace App::Client::Meta::Views::MetaStore
{

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Configs;
using Pooling::ObjectPool;

template <class T>
static std::vector<const T*> OfKind(Drops drops)
{
    std::vector<const T*> found;
    for (auto* drop : drops)
        if (auto* config = dynamic_cast<const T*>(drop))
            found.push_back(config);
    return found;
}

static int GradeOf(const LootConfig* loot)
{
    auto* item = dynamic_cast<const AWearableItemConfig*>(loot->ItemConfig);
    return item ? item->Grade : 0;
}

void ChestContentSectionView::Init(Drops items)
{
    auto& cards = _contentParent->Node();
    ObjectPool::ReturnOrDestroyChildren(cards);

    if (_lootType == LootType::Item)
        AddItems(items);
    else if (_lootType == LootType::Class)
        for (auto* playerClass : OfKind<PlayerClassConfig>(items))
            ObjectPool::Take(_playerClassBlueprint, &cards).Init(playerClass);
    else
        for (auto* color : OfKind<ItemColorConfig>(items))
            ObjectPool::Take(_colorBlueprint, &cards).Init(*color, 1);
    Node().SetActive(!cards.Children().empty());
}

void ChestContentSectionView::AddItems(Drops items)
{
    auto loot = OfKind<LootConfig>(items);
    std::ranges::stable_sort(loot, {}, GradeOf);
    for (auto* item : loot)
        ObjectPool::Take(_itemBlueprint, &_contentParent->Node()).Init(item->ItemConfig);
}

void ChestContentPopupPresenter::Init(const CrateConfig* const& crateConfig)
{
    std::vector<const ILootDrop*> all, drops;
    crateConfig->DropTable->CollectAllPossibleDrops(all, 0);
    for (auto* drop : all)
        if (std::ranges::find(drops, drop) == drops.end())
            drops.push_back(drop);

    Node().SetActive(true);
    std::vector<ChestContentSectionView*> sections;
    Node().FindComponentsBelow(sections, true);
    for (auto* section : sections)
        section->Init(drops);
    _scrollRect->SetNormalizedPosition(RectAxis::Vertical, 1);
}

void ChestContentPopupPresenter::Hide() { Node().SetActive(false); }

void ChestContentPopupPresenter::OnEnabled()
{
    _unsubscriber.Add(
        UI::Navigation::GoBackEventTrigger::Instance().Register(UI::Navigation::UILayerEnum::Modal, *this));
}

void ChestContentPopupPresenter::GoBack(UI::Navigation::GoBackEventData& eventData)
{
    eventData.StopPropogation();
    Hide();
}

void Describe(EnumBuilder<ChestContentSectionView::LootType>& values)
{
    values.Define({VALUE(Item), VALUE(Class), VALUE(Color)});
}

void ChestContentSectionView::Describe(TypeBuilder<ChestContentSectionView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_contentParent, .Required = true),
        FIELD(_itemBlueprint),
        FIELD(_colorBlueprint),
        FIELD(_playerClassBlueprint),
        FIELD(_lootType),
    });
}

void ChestContentPopupPresenter::Describe(TypeBuilder<ChestContentPopupPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_scrollRect, .Required = true)});
    type.Operations({OPERATION(Hide)});
}

}
