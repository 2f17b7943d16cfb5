#include "screens/inventory/classes/class_selection_presenter.h"

#include "app/client/client_app.h"
#include "config/abilities/card_config.h"
#include "config/classes/player_class_config.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"
#include "meta/inventory/inventory_messages.h"
#include "screens/inventory/classes/class_level_up_views.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Self = ClassSelectionPresenter;
using Statistics::Client::ScreenNames;

void ClassSelectionInfoView::Init(const MetaInventoryPlayerClass* playerClass)
{
    _classView->Init(playerClass);
    for (std::size_t index = 0; index < _skillCardViews.size(); ++index)
    {
        const bool hasSkill = playerClass && index < playerClass->Config->Skills.size();
        _skillCardViews[index]->Init(hasSkill ? playerClass->Config->Skills[index].Config() : nullptr);
    }
    _statListView->Init(playerClass ? ToUpdatableStats(playerClass->BaseStats(), nullptr)
                                    : std::vector<Configs::UpdatableStat>());
}

void ClassSelectionPresenter::Init(const std::shared_ptr<Routes::MetaClassSelectionRoute>&)
{
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::PLAYER_CLASS_SELECTION);
}

void ClassSelectionPresenter::StartImpl()
{
    _equipButton->OnClick().Add({&Model(), &ClassSelectionModel::EquipClass});
    if (_levelUpButton)
        _levelUpButton->OnClick().Add({this, &Self::ShowLevelUpPopup});
}

void ClassSelectionPresenter::SubscribeToState(CompositeDisposable& disposables)
{
    auto& model = Model();
    disposables.Add(model.Classes.Subscribe([this](auto& list) { OnClasses(list); }));
    disposables.Add(model.SelectedClass.Subscribe([this](auto& playerClass) { OnSelectedClass(playerClass); }));
    disposables.Add(model.CanEquip.Subscribe([this](bool may) { _equipButton->SetInteractable(may); }));
    if (_levelUpButton)
        disposables.Add(model.CanLevelUp.Subscribe([this](bool may) { _levelUpButton->SetInteractable(may); }));
    disposables.Add(model.LevelUpPrice.Subscribe([this](int price) { WriteNumber(_levelUpPriceText, price); }));
}

void ClassSelectionPresenter::OnClasses(const ClassSelectionModel::ClassList& list)
{
    if (!list)
        return;
    std::vector<std::uint32_t> ids;
    for (auto& record : *list)
        ids.push_back(record.Class->Id);
    StartFiber(*this, ClassesViewed(std::move(ids)));

    for (std::size_t index = 0; index < _availableClassViews.size(); ++index)
        _availableClassViews[index]->Init(index < list->size() ? (*list)[index] : PlayerClassListItemViewModel());
}

// not inside the notification of the state that it changes
Fiber ClassSelectionPresenter::ClassesViewed(std::vector<std::uint32_t> ids)
{
    co_await NextFrame();
    PublishMessage<Mechanic::Inventory::Impl::Client::Messages::InventoryClassViewedMessage>({std::move(ids)});
}

void ClassSelectionPresenter::OnSelectedClass(const std::optional<MetaInventoryPlayerClass>& playerClass)
{
    SetLeagueProgressClass(playerClass ? &*playerClass : nullptr);
    _infoView->Init(playerClass ? &*playerClass : nullptr);

    // of a locked class the sheet says how to get it
    const bool isOwned = playerClass && !playerClass->IsBlocked;
    ShowPart(_equipButton, isOwned);
    ShowPart(_levelUpButton, isOwned && playerClass->LevelUpFee());
}

void ClassSelectionPresenter::SetLeagueProgressClass(const MetaInventoryPlayerClass* playerClass)
{
    if (!_leagueProgressPanel)
        return;
    if (const auto panel = _leagueProgressPanel->FindComponent<UI::IInitializable<const MetaInventoryPlayerClass*>>())
        panel->Init(playerClass);
}

void ClassSelectionPresenter::ShowLevelUpPopup()
{
    if (auto& selected = Model().SelectedClass.Value())
        UI::ModalWindows::ShowModal<ClassLevelUpModalView::Setting>(*selected);
}

void ClassSelectionInfoView::Describe(TypeBuilder<ClassSelectionInfoView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_classView, .Required = true), FIELD(_statListView, .Required = true),
                                 FIELD(_skillCardViews, .Required = true)});
}

void ClassSelectionPresenter::Describe(TypeBuilder<ClassSelectionPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_availableClassViews, .Required = true), FIELD(_equipButton, .Required = true),
                                 FIELD(_levelUpButton), FIELD(_levelUpPriceText), FIELD(_infoView, .Required = true),
                                 FIELD(_leagueProgressPanel)});
}

}
