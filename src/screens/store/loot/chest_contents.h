#pragma once

#include "config/loot/loot_drop.h"
#include "screens/names.h"
#include "ui/navigation/i_go_back_event_target.h"
#include "ui/views/i_initializable.h"

#include <span>

namespace Lib::Engine
{
class ScrollView;
}

namespace App::Client::Meta::Views
{
class ItemCardView;
class PaintCardView;
class PlayerClassCardView;
}

namespace App::Client::Meta::Views::MetaStore
{

namespace Configs = Mechanic::Battle::Impl::Shared::Configs;

using Drops = std::span<const Configs::ILootDrop* const>;

// One kind of what a crate may hold, a card each. Without any it is off.
class ChestContentSectionView final : public SceneBehaviour
{
public:
    enum class LootType : std::int32_t
    {
        Item = 0, // the lowest grade first
        Class = 1,
        Color = 2
    };

    void Init(Drops items);

    static void Describe(TypeBuilder<ChestContentSectionView>& type);

private:
    void AddItems(Drops items);

    Ref<RectTransform> _contentParent;
    Ref<ItemCardView> _itemBlueprint;
    Ref<PaintCardView> _colorBlueprint;
    Ref<PlayerClassCardView> _playerClassBlueprint;
    LootType _lootType = LootType::Item;
};
void Describe(Lib::Engine::EnumBuilder<ChestContentSectionView::LootType>& values);

// Everything that a crate may hold.
class ChestContentPopupPresenter final : public SceneBehaviour,
                                         public UI::IInitializable<const Configs::CrateConfig*>,
                                         public UI::Navigation::IGoBackEventTarget
{
public:
    // opens it
    void Init(const Configs::CrateConfig* const& crateConfig) override;
    void Hide();

    void GoBack(UI::Navigation::GoBackEventData& eventData) override;

    static void Describe(TypeBuilder<ChestContentPopupPresenter>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    Ref<Lib::Engine::ScrollView> _scrollRect;
    Unsubscriber _unsubscriber;
};

}
