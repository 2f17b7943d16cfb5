#include "screens/cards/class_views.h"

#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/text_label.h"
#include "meta/states/inventory_state.h"
#include "screens/main/widgets/new_content_counter_view.h"
#include "screens/meta_access.h"
#include "screens/social/guide/tutorial_ui_target.h"
#include "screens/view_parts.h"
#include "telemetry/client/stat_event_behaviours.h"
#include "ui/views/bool_views.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

std::vector<MetaInventoryPlayerClass> OwnedAndOtherClasses(const Mechanic::Inventory::Model::MetaInventory& inventory,
                                                           bool areOthersBlocked)
{
    const auto owned = inventory.Classes.Available();
    std::vector classes(owned.begin(), owned.end());
    for (auto& config : CurrentConfig().Classes->Classes)
        if (!std::ranges::count(owned, config.Config(), &MetaInventoryPlayerClass::Config))
            classes.push_back(MetaInventoryPlayerClass::FromConfig(*config, areOthersBlocked));
    return classes;
}

void MetaPlayerClassComponent::FollowPlayer()
{
    _disposeOnDisable.UnsubscribeAll();
    auto show = [view = _view](auto& state) {
        view->Init(state->Inventory ? state->Inventory->GetEquippedClassConfig() : nullptr);
    };
    FollowState<States::InventoryState>(show, _disposeOnDisable);
}

void MetaPlayerClassComponent::SetPlayerClass(const Mechanic::Meta::Configs::PlayerClassConfig* playerClassConfig)
{
    _disposeOnDisable.UnsubscribeAll();
    _view->Init(playerClassConfig);
}

void InventoryClassTokenProgressView::Init(const MetaInventoryPlayerClass* const& playerClass)
{
    _tokenProgressSlider->SetValue(playerClass ? playerClass->ProgressToNextLevel() : 0);
    // at the last level there is nothing to count towards
    const auto requirement = playerClass ? playerClass->TokenRequirement() : std::nullopt;
    WriteValue(_tokenCountText, requirement   ? Format(_tokenCountFormat, playerClass->Tokens, *requirement)
                                : playerClass ? Format("{0}", playerClass->Tokens)
                                              : "");

    const bool canLevelUp = playerClass && playerClass->IsLevelUpAvailable();
    if (_canLevelUpGradientColorsToggle)
        _canLevelUpGradientColorsToggle->Init(canLevelUp);
    if (_canLevelUpTokenCountColorToggle)
        _canLevelUpTokenCountColorToggle->Init(canLevelUp);
}

void InventoryClassView::Init(const MetaInventoryPlayerClass* const& playerClass)
{
    auto* config = playerClass ? playerClass->Config : nullptr;
    const bool isBlocked = playerClass && playerClass->IsBlocked;
    _cardImage->SetSprite(config ? config->CardIcon : nullptr);
    _cardImage->SetColor(!config ? _emptyColor : isBlocked ? _blockedColor : Color::White());
    ShowPart(_blockedGo, isBlocked);
    if (_classColorIndicator)
        _classColorIndicator->SetColor(config ? config->Color : Color::White());
    WriteKey(_classNameText, config ? config->NameKey() : "");
    if (_tokenProgressView)
        _tokenProgressView->Init(playerClass);
    WriteNumber(_levelText, playerClass ? playerClass->Level : 0);

    const bool canLevelUp = playerClass && playerClass->IsLevelUpAvailable();
    for (auto& node : _levelUpAvailableGo)
        ShowPart(node, canLevelUp);
    if (_canLevelUpLevelColorView)
        _canLevelUpLevelColorView->Init(canLevelUp);
}

void PlayerClassListItemView::Init(const PlayerClassListItemViewModel& model)
{
    Init(model.Class ? &*model.Class : nullptr, model.IsEquipped, model.IsSelected, model.IsNew, model.OnClick);
    if (const auto target = Node().FindComponent<TutorialUITarget>())
        target->SetTutorialName(GetTutorialName(model.Class ? model.Class->MetaUid() : "dummy"));
    if (const auto reporter = _button->Node().FindComponent<Statistics::Client::ButtonClickStatEventBehaviour>())
        reporter->ButtonId = model.Class ? model.Class->MetaUid() : "(none)";
}

void PlayerClassListItemView::Init(const MetaInventoryPlayerClass* playerClass, bool isEquipped, bool isSelected,
                                   bool isNew, const Delegate<void()>& onClick)
{
    InventoryClassView::Init(playerClass);
    SetButtonAction(onClick);
    ShowPart(_equippedGo, isEquipped);
    ShowPart(_selectedGo, isSelected);
    ShowPart(_emptyCardGo, !playerClass);
    ShowPart(_newGo, isNew);
    if (_contentCounter && playerClass)
        _contentCounter->SetParams({playerClass->MetaUid()});
}

void PlayerClassListItemView::SetButtonAction(const Delegate<void()>& onClick)
{
    _lastClickAction.Dispose();
    if (onClick)
        _lastClickAction = _button->OnClick().Add(onClick);
}

void MetaPlayerClassComponent::Describe(TypeBuilder<MetaPlayerClassComponent>& type)
{
    type.Define<SceneBehaviour>({FIELD(_view, .Required = true)});
}

void InventoryClassTokenProgressView::Describe(TypeBuilder<InventoryClassTokenProgressView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_tokenProgressSlider, .Required = true), FIELD(_tokenCountText),
                                 FIELD(_canLevelUpGradientColorsToggle), FIELD(_canLevelUpTokenCountColorToggle),
                                 FIELD(_tokenCountFormat)});
}

void InventoryClassView::Describe(TypeBuilder<InventoryClassView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_cardImage, .Required = true), FIELD(_classColorIndicator),
                                 FIELD(_classNameText), FIELD(_levelUpAvailableGo), FIELD(_tokenProgressView),
                                 FIELD(_levelText), FIELD(_canLevelUpLevelColorView), FIELD(_emptyColor),
                                 FIELD(_blockedColor), FIELD(_blockedGo)});
}

void PlayerClassListItemView::Describe(TypeBuilder<PlayerClassListItemView>& type)
{
    type.Define<InventoryClassView>({FIELD(_newGo), FIELD(_equippedGo), FIELD(_selectedGo), FIELD(_emptyCardGo),
                                     FIELD(_button, .Required = true), FIELD(_contentCounter)});
}

}
