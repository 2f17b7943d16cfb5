#include "screens/store/loot/all_items_view.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_loading.h"
#include "engine/tween/sequence.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine_support/pooling/object_pool.h"
#include "screens/cards/loot_cards.h"
#include "screens/view_parts.h"
#include "ui/animated/animated_showing.h"
#include "ui/animated/pop_up.h"

namespace App::Client::Meta::Views::MetaLootBox
{

using namespace Lib::Engine;
using Api::Protocol::Message::HttpResponse::Models::LootItemType;
using Pooling::ObjectPool;

static constexpr double LastStart = 1.2; // those behind it aren't in view yet

void AllItemsView::OnCreated()
{
    _button->OnClick().Add([this] { OnButtonClick(); });
}

void AllItemsView::Show(bool showImmediate)
{
    ShowPart(_button, true);
    _button->SetInteractable(true);
    ClearContainer(_itemsContainer);
    ClearContainer(skillsContainer);
    Node().FindComponent<AnimatedShowing>()->TransitionIsShown(true, showImmediate);
}

void AllItemsView::Add(std::span<const MetaLoot> drops)
{
    double delay = 0;
    for (auto& drop : drops)
    {
        UI::AnimatedElements::PopUp(MakeCard(drop).GetTransform(), delay);
        delay = std::min(delay + UI::AnimatedElements::SecondsBetweenPops, LastStart);
    }

    // the other row then stands in the middle
    for (auto& cards : {_itemsContainer, skillsContainer})
        ShowPart(cards->Node().FindComponentAbove<ScrollView>(), !cards->Node().Children().empty());
}

SceneNode& AllItemsView::MakeCard(const MetaLoot& drop) const
{
    auto take = [](auto& blueprint, auto& container, auto&&... data) -> SceneNode& {
        auto& card = ObjectPool::Take(blueprint, &container->Node());
        card.Init(data...);
        return card.Node();
    };
    if (auto* item = drop.GetItem())
        return take(_itemBlueprint, _itemsContainer, item);
    if (auto* playerClass = drop.GetPlayerClass())
        return take(_playerClassBlueprint, skillsContainer, playerClass);
    if (const auto tokens = drop.GetClassTokenDrop())
        return take(_classTokenBlueprint, skillsContainer, *tokens, drop.GetAmount());
    if (drop.Type == LootItemType::BattlePass)
        return ObjectPool::Take(_battlePassBlueprint, &_itemsContainer->Node());
    if (drop.Type == LootItemType::BattlePassLevels)
        return take(_battlePassLevelsBlueprint, _itemsContainer, drop);
    return take(_otherCardBlueprint, skillsContainer, drop);
}

void AllItemsView::ClearContainer(const Ref<RectTransform>& container) const
{
    auto& cards = container->Node().Children();
    while (!cards.empty())
    {
        KillTweens(cards.back()->GetTransform());
        cards.back()->GetTransform().SetLocalScale(Vector3(1));
        ObjectPool::ReturnOrDestroy(*cards.back());
    }
}

void AllItemsView::Hide(bool isImmediate)
{
    Node().FindComponent<AnimatedShowing>()->TransitionIsShown(false, isImmediate);
}

void AllItemsView::OnButtonClick()
{
    _button->SetInteractable(false);
    Hide();
    OnClose.Raise();
}

void MetaLootOpenFinalView::OnButtonClick()
{
    AllItemsView::OnButtonClick();
    const auto& open = OpenScenes();
    const auto active = std::ranges::find(open, ActiveScene(), &std::shared_ptr<SceneInstance>::get);
    if (active != open.end())
        UnloadScene(*active);
}

void AllItemsView::Describe(TypeBuilder<AllItemsView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(skillsContainer, .Required = true),
        FIELD(_itemsContainer, .Required = true),
        FIELD(_otherCardBlueprint, .Required = true),
        FIELD(_itemBlueprint, .Required = true),
        FIELD(_playerClassBlueprint, .Required = true),
        FIELD(_classTokenBlueprint, .Required = true),
        FIELD(_battlePassBlueprint, .Required = true),
        FIELD(_battlePassLevelsBlueprint, .Required = true),
        FIELD(_button, .Required = true),
    });
}

void MetaLootOpenFinalView::Describe(TypeBuilder<MetaLootOpenFinalView>& type) { type.Define<AllItemsView>({}); }

}
