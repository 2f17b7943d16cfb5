#include "screens/main/preview/start_classes_characters_controller.h"

#include "battle/foundation/model/meta_inventory_item.h"
#include "client/presentation/equipment/mannequin.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "engine/scene/transform.h"
#include "engine_support/scene/layer_holder.h"
#include "engine_support/scene/scene_node_extension.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

Mannequin& StartClassesCharactersController::CreateCharacter(PlayerType gender, Transform& stand,
                                                             const Configs::MannequinConfig& config)
{
    auto& character = MakeMenuMannequin(config, gender, stand.Node());
    (gender == PlayerType::PlayerMale ? _maleMannequin : _femaleMannequin) = &character;
    SetLayerRecursively(stand.Node(), LayerHolder::CLIENT_PLAYERS_LAYER);
    return character;
}

void StartClassesCharactersController::ChangeCharactersClass(const Configs::StartClassesConfig::StartClass& kit)
{
    BeforeMannequinsEquipmentChange.Raise();
    ChangeCharactersEquipment(*kit.HeadItemConfig, *kit.BodyItemConfig, *kit.LegsItemConfig);
}

void StartClassesCharactersController::ChangeCharactersEquipment(const ItemConfig& head, const ItemConfig& body,
                                                                 const ItemConfig& legs)
{
    for (auto gender : BOTH_GENDERS)
    {
        for (auto* item : {&head, &body, &legs})
            ChangeAttachment(gender, item->DefaultModelConfigBase(), item->DefaultColorConfig.Config());
        Character(gender)->Animator().Rebind();
    }
}

void StartClassesCharactersController::ChangeCharacterEquipment(bool isMale,
                                                                const std::vector<MetaInventoryItem>& items)
{
    _maleMannequin->Node().SetActive(isMale);
    _femaleMannequin->Node().SetActive(!isMale);

    const auto gender = isMale ? PlayerType::PlayerMale : PlayerType::PlayerFemale;
    for (auto& item : items)
        ChangeAttachment(gender, item.ModelOrDefault(), item.ColorOrDefault());
    Character(gender)->Animator().Rebind();
}

void StartClassesCharactersController::ChangeAttachment(PlayerType gender, const Configs::AItemModelConfigBase* model,
                                                        const Configs::ItemColorConfig* color)
{
    using Self = StartClassesCharactersController;
    if (model)
        RequestMenuModel(
            *Character(gender), gender, *model, color, Attachment::AnimatorRebindStrategy::SaveState,
            {this, gender == PlayerType::PlayerMale ? &Self::OnMaleAttachment : &Self::OnFemaleAttachment});
}

ContentLoadingState StartClassesCharactersController::MannequinLoadingState() const
{
    // the requests of a hidden one wait for ever
    auto stateOf = [](const Ref<Mannequin>& character) {
        return character && character->Node().IsActive() ? character->AttachmentLoadingState()
                                                         : ContentLoadingState::None;
    };
    return Attachment::LoadingStateExtensions::MergeState(stateOf(_maleMannequin), stateOf(_femaleMannequin));
}

}
