#pragma once

#include "app/meta/meta_receive_reward_route.h"
#include "engine/scene/scene_node.h"
#include "screens/names.h"

#include <span>

namespace App::Client::Meta::Views
{
class BattlePassLevelsView;
class ClassTokenCardView;
class ItemCardView;
class LootCardView;
class PlayerClassCardView;
}

namespace App::Client::Meta::Views::MetaLootBox
{

// All that the player has received, a card for each drop: armor and passes in one row, the rest in the other.
class AllItemsView : public SceneBehaviour
{
public:
    using MetaLoot = Api::Protocol::Message::HttpResponse::Models::MetaLoot;

    Lib::Engine::EventList<> OnClose;

    bool IsShown() const { return Node().IsActive(); }

    // with nothing in it yet
    void Show(bool showImmediate);
    void Add(std::span<const MetaLoot> drops);
    void Hide(bool isImmediate = false);

    static void Describe(TypeBuilder<AllItemsView>& type);

protected:
    virtual void OnButtonClick();

private:
    void OnCreated() override;

    SceneNode& MakeCard(const MetaLoot& drop) const;
    void ClearContainer(const Ref<RectTransform>& container) const;

    Ref<RectTransform> skillsContainer;
    Ref<RectTransform> _itemsContainer;
    Ref<LootCardView> _otherCardBlueprint;
    Ref<ItemCardView> _itemBlueprint;
    Ref<PlayerClassCardView> _playerClassBlueprint;
    Ref<ClassTokenCardView> _classTokenBlueprint;
    Ref<SceneNode> _battlePassBlueprint;
    Ref<BattlePassLevelsView> _battlePassLevelsBlueprint;
    Ref<Button> _button;
};

// For a list that stands in the loot scene itself: closing it ends that scene.
class MetaLootOpenFinalView final : public AllItemsView
{
public:
    static void Describe(TypeBuilder<MetaLootOpenFinalView>& type);

private:
    void OnButtonClick() override;
};

}
