#include "screens/main/figure/mannequin_holder.h"

#include "battle/foundation/model/meta_inventory_item.h"
#include "client/presentation/equipment/mannequin.h"
#include "config/items/item_configs.h"
#include "config/items/item_model_config.h"
#include "config/items/mannequin_config.h"
#include "engine/describe/type_builder.h"
#include "meta/inventory/i_equipment_visual_info_provider.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace Configs;

ContentLoadingState MannequinHolder::MannequinLoadingState() const
{
    return Attachment::MannequinExtensions::GetAttachmentLoadingState(_mannequin.Get());
}

void MannequinHolder::UpdateMannequin(const Provider* provider, std::optional<PlayerType> gender,
                                      bool updateAttachments)
{
    if (_mannequin && gender == _lastGender)
    {
        SetMannequinActive(true);
        return UpdateAttachments(provider, true);
    }

    if (_mannequin)
    {
        SetMannequinActive(false);
        Destroy(std::exchange(_mannequin, nullptr)->Node());
    }
    _lastAttachmentInfo.clear();
    _lastGender = gender;
    if (!gender)
        return;

    _mannequin = &MakeMenuMannequin(*_mannequinConfig, *gender, Node());
    _mannequin->Node().SetLayer(Node().Layer());
    if (updateAttachments)
        UpdateAttachments(provider, false);
}

void MannequinHolder::UpdateAttachments(const Provider* provider, bool keepAnimationState)
{
    if (!provider || !_mannequin)
        return;
    auto wear = [&](const auto& visual) { Wear(*visual.Model, visual.Color, keepAnimationState); };
    wear(provider->GetEquippedVisual<HeadItemConfig, HeadItemModelConfig>());
    wear(provider->GetEquippedVisual<BodyItemConfig, BodyItemModelConfig>());
    wear(provider->GetEquippedVisual<LegsItemConfig, LegsItemModelConfig>());
    UpdateWeapon(provider->GetEquippedClassConfig());
}

void MannequinHolder::UpdateWeapon(const PlayerClassConfig* playerClass)
{
    if (_mannequin)
        RequestMenuWeapon(*_mannequin, *_lastGender, playerClass);
}

void MannequinHolder::UpdatePlayerAttachment(const MetaInventoryItem& item, const AItemModelConfigBase* model)
{
    if (_mannequin && model)
        Wear(*model, item.ColorOrDefault(), true);
}

void MannequinHolder::Wear(const AItemModelConfigBase& model, const ItemColorConfig* color, bool keepAnimationState)
{
    auto& asked = _lastAttachmentInfo[model.ItemSlot()];
    if (asked.MetaUid == model.MetaUid)
        return WearColor(model.ItemSlot(), color);

    using enum Attachment::AnimatorRebindStrategy;
    asked = {model.MetaUid, color};
    RequestMenuModel(*_mannequin, *_lastGender, model, color, keepAnimationState ? SaveState : DontSaveState,
                     {this, &MannequinHolder::OnInPlace});
}

void MannequinHolder::WearColor(ItemSlot slot, const ItemColorConfig* color)
{
    if (!_mannequin)
        return;
    if (auto* worn = dynamic_cast<Attachment::SkinnedMeshAttachment*>(_mannequin->GetAttachment(slot)))
        worn->SetItemColorConfig(color);
    _lastAttachmentInfo[slot].Color = color;
}

// Another colour may have been chosen while the model was loading.
void MannequinHolder::OnInPlace(Attachment::AAttachment& attachment)
{
    WearColor(attachment.Slot(), _lastAttachmentInfo[attachment.Slot()].Color);
}

void MannequinHolder::SetMannequinActive(bool isActive) { ShowPart(_mannequin, isActive); }

void MannequinHolder::Describe(TypeBuilder<MannequinHolder>& type)
{
    type.Define<SceneBehaviour>({FIELD(_mannequinConfig, .Required = true)});
}

}
