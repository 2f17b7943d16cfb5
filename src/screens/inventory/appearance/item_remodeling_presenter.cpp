#include "screens/inventory/appearance/item_remodeling_presenter.h"

#include "core/bus/reactive_bridge_extensions.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"
#include "meta/inventory/inventory_messages.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using Self = ItemRemodelingPresenter;

void SelectableModelIconView::Init(const Setting& setting)
{
    _baseView->Init(setting.Model);
    ShowPart(_selectedOverlayGo, setting.Selected);
    _click.Dispose();
    _click = _button->OnClick().Add(setting.OnClick);
    _button->SetInteractable(!setting.Disabled);
    ShowPart(_newIconGo, !setting.Viewed);
}

void RemodelConfirmationSlotView::Init(const Configs::AItemModelConfigBase* modelConfig, const MetaInventoryItem& item)
{
    AConfirmationSlotView::Init(item, modelConfig);
    _modelIconView->Init(modelConfig);
}

void RemodelConfirmPopupPresenter::Bind(Unsubscriber& until)
{
    for (std::size_t slot = 0; auto& view : {_headSlot, _bodySlot, _legsSlot})
    {
        auto show = [view](auto& info) { view->Init(info.Choice ? info.Choice->Config : nullptr, info.Item.value()); };
        SubscribeAndFireWith(_model->Slots[slot++], show, until);
    }
    SubscribeAndFireWith(_model->OperationCost, [label = _costText](int cost) { WriteNumber(label, cost); }, until);
}

void ItemRemodelingPresenter::OnCreated()
{
    _confirmPopup->Init(_model);
    _confirmButton->OnClick().Add({&_model, &ItemRemodelingModel::TryToConfirm});
    _resetChangeButton->OnClick().Add({this, &Self::OnResetChangeClick});
    _dataSource.emplace(*_modelsScrollRect, _model.Models,
                        Delegate<SelectableModelSetting(const Owned&, int)>(this, &Self::ConvertModelInfo));
}

void ItemRemodelingPresenter::OnEnabled()
{
    _model.OnEnabled();
    SubscribeAndFireWith(_model.CurrentItem, [this](auto&) { ShowChoice(); }, _unsubscriber);
    SubscribeAndFireWith(_model.NumChangedItems, {this, &Self::HandleNumChangedItems}, _unsubscriber);
    SubscribeAndFireWith(
        _model.OperationCost, [label = _costText](int cost) { WriteNumber(label, cost); }, _unsubscriber);
    AddListenerWith(
        _dataSource->DataProvided, [this](auto& setting) { _viewedModels.push_back(setting.Model); }, _unsubscriber);
}

void ItemRemodelingPresenter::OnUpdate()
{
    using Mechanic::Inventory::Impl::Client::Messages::InventoryModelViewedMessage;
    _dataSource->Update();
    if (!_viewedModels.empty())
        PublishMessage<InventoryModelViewedMessage>({std::exchange(_viewedModels, {})});
}

SelectableModelSetting ItemRemodelingPresenter::ConvertModelInfo(const Owned& model, int index)
{
    const auto item = _model.CurrentItem.Value();
    return {
        .Model = model->Config,
        .Selected = index == _model.SelectedIdx.Value(),
        .Disabled = item && model->Config == item->ModelOrDefault(),
        .Viewed = _model.IsElementViewed(*model),
        .OnClick = [self = Ref<ItemRemodelingPresenter>(this), index] { self->_model.SelectedIdx.SetValue(index); },
    };
}

// Every choice and every change of slot assigns the current item.
void ItemRemodelingPresenter::ShowChoice()
{
    const auto item = _model.CurrentItem.Value();
    ShowItem(item);
    ShowEmptyNotice(item && _model.Models.Count() == 0);
    _selectedModelView->Init(_model.Selected() ? _model.Selected()->Config : nullptr);
    _dataSource->MarkForRefresh();
}

void ItemRemodelingPresenter::HandleNumChangedItems(const int& count)
{
    ShowPart(_confirmButtonActiveGo, count > 0);
    ShowPart(_confirmButtonInactiveGo, count < 1);
    if (count > 0)
        ShowChangeCount(_confirmLabelDefault, count);
    _resetChangeButton->SetInteractable(_model.SelectedIdx.Value() != -1);
}

void SelectableModelIconView::Describe(TypeBuilder<SelectableModelIconView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_baseView, .Required = true), FIELD(_button, .Required = true),
                                 FIELD(_selectedOverlayGo), FIELD(_newIconGo)});
}

void RemodelConfirmationSlotView::Describe(TypeBuilder<RemodelConfirmationSlotView>& type)
{
    type.Define<AConfirmationSlotView>({FIELD(_modelIconView, .Required = true)});
}

void RemodelConfirmPopupPresenter::Describe(TypeBuilder<RemodelConfirmPopupPresenter>& type)
{
    type.Define<AConfirmPopupPresenter>({FIELD(_headSlot, .Required = true), FIELD(_bodySlot, .Required = true),
                                         FIELD(_legsSlot, .Required = true), FIELD(_costText)});
}

void ItemRemodelingPresenter::Describe(TypeBuilder<ItemRemodelingPresenter>& type)
{
    type.Define<AAppearancePanelPresenter>(
        {FIELD(_modelsScrollRect, .Required = true), FIELD(_selectedModelView, .Required = true),
         FIELD(_confirmPopup, .Required = true), FIELD(_costText), FIELD(_confirmButtonActiveGo),
         FIELD(_confirmButtonInactiveGo), FIELD(_confirmLabelDefault)});
}

}
