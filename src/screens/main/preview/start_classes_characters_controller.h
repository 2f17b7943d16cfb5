#pragma once

#include "config/classes/start_classes_config.h"
#include "core/bus/reactive_property.h"
#include "screens/main/figure/menu_mannequins.h"

namespace App::Client::Meta::Views
{

using Configs::StartClassType;
using GenderReactiveProperty = Lib::Basis::ReactiveProperty<PlayerType>;
using StartClassReactiveProperty = Lib::Basis::ReactiveProperty<StartClassType>;

inline constexpr PlayerType BOTH_GENDERS[] = {PlayerType::PlayerMale, PlayerType::PlayerFemale};

constexpr PlayerType OtherGender(PlayerType gender)
{
    return gender == PlayerType::PlayerFemale ? PlayerType::PlayerMale : PlayerType::PlayerFemale;
}

// Makes and dresses the man and the woman of a turntable.
class StartClassesCharactersController final : public IMenuMannequinOwner, public Lib::Engine::Receiver
{
public:
    using ItemConfig = Configs::AWearableMetaItemConfig;

    Lib::Engine::EventList<> BeforeMannequinsEquipmentChange;
    Lib::Engine::EventList<Attachment::AAttachment&, bool> AfterMannequinsEquipmentAttachment; // with "is male"

    // The stand and all on it go on the layer of figures.
    Mannequin& CreateCharacter(PlayerType gender, Transform& stand, const Configs::MannequinConfig& config);
    const Ref<Mannequin>& Character(PlayerType gender) const
    {
        return gender == PlayerType::PlayerMale ? _maleMannequin : _femaleMannequin;
    }

    // Both wear the items in their default looks.
    void ChangeCharactersClass(const Configs::StartClassesConfig::StartClass& kit);
    void ChangeCharactersEquipment(const ItemConfig& head, const ItemConfig& body, const ItemConfig& legs);

    // The other one is hidden.
    void ChangeCharacterEquipment(bool isMale, const std::vector<MetaInventoryItem>& items);

    ContentLoadingState MannequinLoadingState() const override;

private:
    void ChangeAttachment(PlayerType gender, const Configs::AItemModelConfigBase* model,
                          const Configs::ItemColorConfig* color);
    void OnMaleAttachment(Attachment::AAttachment& piece) { AfterMannequinsEquipmentAttachment.Raise(piece, true); }
    void OnFemaleAttachment(Attachment::AAttachment& piece) { AfterMannequinsEquipmentAttachment.Raise(piece, false); }

    Ref<Mannequin> _femaleMannequin;
    Ref<Mannequin> _maleMannequin;
};

}
