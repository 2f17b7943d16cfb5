#pragma once

#include "battle/foundation/model/meta_inventory_item.h"
#include "screens/cards/entity_views.h"

// The colour and the model of an item, as icons.

namespace App::Client::Meta::Views
{

using Mechanic::Inventory::Model::MetaInventoryItem;

// Two swatches; of no colour, none.
class ColorIconView : public SceneBehaviour, public UI::IInitializable<const Configs::ItemColorConfig*>
{
public:
    void Init(const Configs::ItemColorConfig* const& config) override;

    static void Describe(TypeBuilder<ColorIconView>& type);

private:
    Ref<Image> _primaryColorImage;
    Ref<Image> _secondaryColorImage;
    Ref<TextLabel> _colorName;
};

class ColorWithCountIconView final : public ColorIconView
{
public:
    using ColorIconView::Init;

    // a count below 0 isn't shown
    void Init(const Configs::ItemColorConfig* config, int count);

    static void Describe(TypeBuilder<ColorWithCountIconView>& type);

private:
    Ref<TextLabel> _countText;
};

// The picture of an item or of a model, placed by its slot. Of none it shows nothing.
class ItemModelIconView final : public SceneBehaviour
{
public:
    void Init(const Configs::AWearableItemConfig* item);
    void Init(const Configs::AItemModelConfigBase* model);

    static void Describe(TypeBuilder<ItemModelIconView>& type);

private:
    bool Toggle(bool isShown);
    void Show(Ref<Lib::Engine::Sprite> sprite, Configs::ItemSlot slot, const std::string& nameKey);

    Ref<Image> _iconImage;
    Ref<RectTransform> _iconRect;
    std::vector<IconPosition> _iconPositions;
    Ref<TextLabel> _nameText;
    Ref<SceneNode> _toggleGO;

    std::optional<IconPosition> _defaultIconPosition;
};

// Badges for a colour and a model that are not the item's usual ones.
class ItemColorAndModelIconsView final : public SceneBehaviour
{
public:
    void Init(const MetaInventoryItem& item);

    static void Describe(TypeBuilder<ItemColorAndModelIconsView>& type);

private:
    Ref<ColorIconView> _colorIconView;
    Ref<ItemModelIconView> _modelIconView;
};

// An item on the colour of its grade, with those badges.
class ItemAppearanceCardView final : public SceneBehaviour
{
public:
    void Init(const MetaInventoryItem& item);

    static void Describe(TypeBuilder<ItemAppearanceCardView>& type);

private:
    Ref<ItemModelIconView> _baseView;
    std::vector<Ref<Image>> _coloredImages;
    Ref<ItemColorAndModelIconsView> _appearanceIconsView;
};

}
