/*
 * Shows on an item's card where its look departs from the default. ItemAppearanceCardView fills
 * the base card and hands the item to ItemColorAndModelIconsView, which compares colour and model
 * with the defaults and fills an icon only where they differ. The icon views take null as nothing
 * to show and hide their images. The Describe methods declare the fields and mark as required
 * those that the code uses without a test.
 */
#include "screens/cards/appearance_icons.h"

#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void ColorIconView::Init(const Configs::ItemColorConfig* const& config)
{
    ShowPart(_primaryColorImage, config);
    ShowPart(_secondaryColorImage, config);
    WriteKey(_colorName, config ? config->NameKey() : "");
    // Everything below reads the config, while the lines above also have to run without one, to
    // clear what an earlier call left.
    if (!config)
        return;
    _primaryColorImage->SetColor(config->PrimaryIconColor);
    _secondaryColorImage->SetColor(config->SecondaryIconColor);
    // The name is optional. It takes the item colour, not the icon colour used for the images.
    if (_colorName)
        _colorName->SetColor(config->PrimaryColor);
}

void ColorWithCountIconView::Init(const Configs::ItemColorConfig* config, int count)
{
    Init(config);
    // A negative count means that no number is shown, while 0 is shown as a number.
    ShowPart(_countText, config && count >= 0);
    WriteNumber(_countText, count);
}

void ItemModelIconView::Init(const Configs::AWearableItemConfig* item)
{
    // Toggle hides the parts for null and returns false, so the item is read only if there is one.
    if (Toggle(item))
        Show(item->Sprite(), item->ItemSlot(), item->NameKey());
}

void ItemModelIconView::Init(const Configs::AItemModelConfigBase* model)
{
    if (Toggle(model))
        Show(model->Sprite, model->ItemSlot(), model->NameKey());
}

bool ItemModelIconView::Toggle(bool isShown)
{
    _iconImage->SetEnabled(isShown);
    ShowPart(_toggleGO, isShown);
    ShowPart(_nameText, isShown);
    return isShown;
}

void ItemModelIconView::Show(Ref<Sprite> sprite, Configs::ItemSlot slot, const std::string& nameKey)
{
    _iconImage->SetSprite(sprite);
    WriteKey(_nameText, nameKey);

    // The place is remembered once, before the first move. Read again later, it would be that of
    // the slot shown last, and the default would drift from item to item.
    if (!_defaultIconPosition)
        _defaultIconPosition = {.Position = _iconRect->AnchoredPosition(), .Size = _iconRect->SizeDelta()};
    auto& place = IconPosition::Of(slot, _iconPositions, *_defaultIconPosition);
    _iconRect->SetSizeDelta(place.Size);
    _iconRect->SetAnchoredPosition(place.Position);
}

void ItemColorAndModelIconsView::Init(const MetaInventoryItem& item)
{
    // An item without a colour of its own counts as unpainted, just like one whose colour is the
    // default. The model below follows the same rule.
    const bool isPainted = item.Color && item.Color != item.Config->DefaultColorConfig.Config();
    ShowPart(_colorIconView, isPainted);
    // A hidden icon is not filled and keeps its old content until it is shown again.
    if (isPainted)
        _colorIconView->Init(item.Color);

    const bool isRemodeled = item.Model && item.Model != item.Config->DefaultModelConfigBase();
    ShowPart(_modelIconView, isRemodeled);
    if (isRemodeled)
        _modelIconView->Init(item.Model);
}

void ItemAppearanceCardView::Init(const MetaInventoryItem& item)
{
    _baseView->Init(item.Config);
    for (auto& image : _coloredImages)
        image->SetColor(item.Config->Color());
    _appearanceIconsView->Init(item);
}

void ColorIconView::Describe(TypeBuilder<ColorIconView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_primaryColorImage, .Required = true),
                                 FIELD(_secondaryColorImage, .Required = true), FIELD(_colorName)});
}

// Builds on ColorIconView, which declares the images and the name, so only the count is added
// here.
void ColorWithCountIconView::Describe(TypeBuilder<ColorWithCountIconView>& type)
{
    type.Define<ColorIconView>({FIELD(_countText)});
}

void ItemModelIconView::Describe(TypeBuilder<ItemModelIconView>& type)
{
    // Image and rectangle are required because both are used directly. Name, toggled object and
    // positions may be left out.
    type.Define<SceneBehaviour>({FIELD(_iconImage, .Required = true), FIELD(_iconRect, .Required = true),
                                 FIELD(_iconPositions), FIELD(_nameText), FIELD(_toggleGO)});
}

void ItemColorAndModelIconsView::Describe(TypeBuilder<ItemColorAndModelIconsView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_colorIconView, .Required = true), FIELD(_modelIconView, .Required = true)});
}

void ItemAppearanceCardView::Describe(TypeBuilder<ItemAppearanceCardView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_baseView, .Required = true), FIELD(_coloredImages, .Required = true),
                                 FIELD(_appearanceIconsView, .Required = true)});
}

}
