#include "client/presentation/equipment/equipment_proxy.h"

#include "client/presentation/equipment/mannequin.h"
#include "config/abilities/weapon_config.h"
#include "config/items/item_configs.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Shared::Configs;

void EquipmentProxy::Dress(const Shared::Component::Inventory::EquippedItems& items, bool isMale)
{
    // an id that names nothing is logged once, and costs only its own slot
    auto change = [this](Item& worn, const Item& wanted, const auto& request) {
        if (std::exchange(worn, wanted) != wanted)
            Lib::Engine::Guard(this, request);
    };
    change(Weapon, items.ActiveWeapon(), [&] { TakeWeapon(); });
    Ring = items.Ring;
    change(Wings, items.Wings, [&] { TakeWings(); });
    change(Head, items.Head, [&] { PutOn<HeadItemModelConfig>(Head, isMale); });
    change(Body, items.Body, [&] { PutOn<BodyItemModelConfig>(Body, isMale); });
    change(Legs, items.Legs, [&] { PutOn<LegsItemModelConfig>(Legs, isMale); });
}

void EquipmentProxy::TakeWeapon()
{
    auto* weapon = dynamic_cast<WeaponConfig*>(Weapon.ItemConfig.Resource());
    if (!weapon)
        return Mannequin->Detach(ItemSlot::Weapon);
    Mannequin->EnqueueAttachmentRequest(weapon->GetAttachmentRequest(false, true));
}

void EquipmentProxy::TakeWings()
{
    auto* wings = dynamic_cast<WingsItemConfig*>(Wings.ItemConfig.Resource());
    if (!wings)
        return Mannequin->Detach(ItemSlot::Wings);
    Mannequin->EnqueueAttachmentRequest(Attachment::WingsAttachmentRequest{wings->AttachmentRef});
}

template <class TModel>
void EquipmentProxy::PutOn(const Item& item, bool isMale)
{
    if (auto* model = item.ItemConfig.IsEmpty() ? nullptr : dynamic_cast<TModel*>(item.ModelOrDefault()))
        Mannequin->EnqueueAttachmentRequest(model->GetAttachmentRequest(
            isMale, item.ColorOrDefault(), false, Attachment::AnimatorRebindStrategy::DontSaveState));
}

void EquipmentProxy::FindMannequin()
{
    if (!Mannequin)
        Mannequin = Node().FindComponentBelow<Attachment::Mannequin>(true);
}

void EquipmentProxy::Describe(Lib::Engine::TypeBuilder<EquipmentProxy>& type)
{
    type.Define<SceneBehaviour>({FIELD(Mannequin)});
    type.AfterLoad<&EquipmentProxy::FindMannequin>();
}

}
