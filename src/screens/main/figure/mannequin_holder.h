#pragma once

#include "config/items/item_slot.h"
#include "screens/main/figure/menu_mannequins.h"

#include <map>

namespace Mechanic::Inventory::Model
{
class IEquipmentVisualInfoProvider;
}

namespace App::Client::Meta::Views
{

// The place of at most one figure. It remembers what it has asked that figure to wear, so that the same equipment again
// costs no request.
class MannequinHolder final : public SceneBehaviour, public IMenuMannequinOwner
{
public:
    using Provider = Mechanic::Inventory::Model::IEquipmentVisualInfoProvider;

    std::optional<PlayerType> Gender() const { return _lastGender; }
    ContentLoadingState MannequinLoadingState() const override;

    // A figure of that gender stays, is shown and always dressed; another one is replaced. Without a gender it goes.
    void UpdateMannequin(const Provider* provider, std::optional<PlayerType> gender, bool updateAttachments);
    void UpdateMannequin(const Provider* provider, bool updateAttachments)
    {
        UpdateMannequin(provider, _lastGender, updateAttachments);
    }
    void UpdateAttachments(const Provider* provider, bool keepAnimationState);
    void UpdateWeapon(const Configs::PlayerClassConfig* playerClass);

    // Both try something on, until the figure is dressed anew.
    void UpdatePlayerAttachment(const MetaInventoryItem& item, const Configs::AItemModelConfigBase* model);
    void WearColor(Configs::ItemSlot slot, const Configs::ItemColorConfig* color);

    void SetMannequinActive(bool isActive);

    static void Describe(TypeBuilder<MannequinHolder>& type);

private:
    struct Asked
    {
        std::optional<std::string> MetaUid;
        const Configs::ItemColorConfig* Color = nullptr;
    };

    void Wear(const Configs::AItemModelConfigBase& model, const Configs::ItemColorConfig* color,
              bool keepAnimationState);
    void OnInPlace(Attachment::AAttachment& attachment);

    Ref<Configs::MannequinConfig> _mannequinConfig;

    Ref<Mannequin> _mannequin;
    std::map<Configs::ItemSlot, Asked> _lastAttachmentInfo; // of this figure, and so of its gender
    std::optional<PlayerType> _lastGender;
};

}
