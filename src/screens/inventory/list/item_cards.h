#pragma once

#include "screens/cards/appearance_icons.h"
#include "screens/cards/stat_views.h"
#include "ui/loop_scroll/i_loop_scroll_data_source.h"

namespace Lib::Engine
{
class Slider;
}

// The cells that a list of items may have. A tap publishes CardClickMessage.

namespace App::Client::Meta::Views
{

struct InventoryItemViewSetting
{
    int ScrollIndex = 0;
    MetaInventoryItem Item;
    bool IsEquipped = false;
    bool IsViewed = false;
};

using IInventoryCell = UI::LoopScroll::ILoopScrollItem<InventoryItemViewSetting>;

class MetaCardView : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<MetaCardView>& type);

protected:
    void Init(int scrollIndex, const Configs::IConfigSpriteDescription& config, bool isEquipped, bool isBlocked,
              bool isNew);

private:
    void OnStarted() override;
    void OnClick() const;

    Ref<BaseItemView> _baseItemView;
    Ref<Button> _mainButton; // none on a card that is only shown
    Ref<SceneNode> _chosenGo;
    Ref<SceneNode> _highlightGo;
    Ref<CanvasGroup> _blockedFader;
    Ref<SceneNode> _newIconGo;

    int _scrollIndex = 0;
};

// The big card, with level and experience.
class ItemMetaCardView final : public MetaCardView, public IInventoryCell
{
public:
    struct IconSetting
    {
        const Lib::Engine::ClassInfo* ConfigType = nullptr;
        Lib::Engine::Vector2 Position{0, 0};
        Lib::Engine::Vector2 Size{0, 0};

        static void Describe(TypeBuilder<IconSetting>& type);
    };

    void Init(const InventoryItemViewSetting& setting) override;
    void Init(const MetaInventoryItem& item) { Init(0, item, false, false, true); }
    void Init(int scrollIndex, const MetaInventoryItem& item, bool isEquipped, bool isBlocked, bool isViewed);

    static void Describe(TypeBuilder<ItemMetaCardView>& type);

private:
    Ref<TextLabel> _level;
    Ref<Lib::Engine::Slider> _expProgress;
    std::vector<IconSetting> _iconSettings;
    Ref<RectTransform> _icon;
    Ref<ItemColorAndModelIconsView> _appearanceIconsView;
};

// A row with the item's name, level and stats.
class ItemInfoBlockView final : public SceneBehaviour, public IInventoryCell
{
public:
    void Init(const InventoryItemViewSetting& setting) override;

    static void Describe(TypeBuilder<ItemInfoBlockView>& type);

private:
    void OnCreated() override;
    void OnClick() const;

    Ref<ItemAppearanceCardView> _cardView;
    Ref<ItemStatsView> _statsView;
    Ref<ItemLevelIndicator> _levelIndicator;
    Ref<TextLabel> _nameText;
    std::vector<Ref<SceneNode>> _equippedGo;
    Ref<SceneNode> _newGo;
    Ref<Button> _mainButton;

    int _scrollIndex = 0;
};

}
