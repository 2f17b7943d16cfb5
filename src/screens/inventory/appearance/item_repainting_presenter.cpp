#include "screens/inventory/appearance/item_repainting_presenter.h"

#include "core/bus/reactive_bridge_extensions.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "meta/inventory/inventory_messages.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using Self = ItemRepaintingPresenter;

void SelectableColorItemView::Init(const Setting& setting)
{
    _strokeNormalColor = _strokeNormalColor.value_or(_strokeImage->GetColor());
    BaseView->Init(setting.Color, setting.Count);
    _strokeImage->SetColor(setting.Selected ? _strokeSelectedColor : *_strokeNormalColor);
    _click.Dispose();
    _click = _button->OnClick().Add(setting.OnClick);
    _button->SetInteractable(!setting.Disabled);
    ShowPart(_newIconGo, !setting.Viewed);
}

void RepaintConfirmationSlotView::Init(const Configs::ItemColorConfig* colorConfig, const MetaInventoryItem& item)
{
    AConfirmationSlotView::Init(item, colorConfig);
    _colorIconView->Init(colorConfig, -1);
}

void RepaintConfirmPopupPresenter::Bind(Unsubscriber& until)
{
    for (std::size_t slot = 0; auto& view : {_headSlot, _bodySlot, _legsSlot})
    {
        auto show = [view](auto& info) { view->Init(info.Choice ? info.Choice->Config : nullptr, info.Item.value()); };
        SubscribeAndFireWith(_model->Slots[slot++], show, until);
    }
}

void ItemRepaintingPresenter::OnCreated()
{
    _confirmPopup->Init(_model);
    _confirmButton->OnClick().Add({this, &Self::OnConfirmClick});
    _resetChangeButton->OnClick().Add({this, &Self::OnResetChangeClick});
    _dataSource.emplace(*_colorsScrollRect, _model.Colors,
                        Delegate<SelectableColorSetting(const ColorInfo&, int)>(this, &Self::ConvertColorInfo));
}

void ItemRepaintingPresenter::OnEnabled()
{
    _model.OnEnabled();
    SubscribeAndFireWith(_model.CurrentItem, [this](auto&) { ShowChoice(); }, _unsubscriber);
    SubscribeAndFireWith(_model.NumChangedItems, {this, &Self::HandleNumChangedItems}, _unsubscriber);
    AddListenerWith(
        _dataSource->DataProvided, [this](auto& setting) { _viewedColors.push_back(setting.Color); }, _unsubscriber);
}

void ItemRepaintingPresenter::OnUpdate()
{
    using Mechanic::Inventory::Impl::Client::Messages::InventoryColorViewedMessage;
    _dataSource->Update();
    if (!_viewedColors.empty())
        PublishMessage<InventoryColorViewedMessage>({std::exchange(_viewedColors, {})});
}

SelectableColorSetting ItemRepaintingPresenter::ConvertColorInfo(const ColorInfo& info, int index)
{
    const auto item = _model.CurrentItem.Value();
    const bool isSelected = index == _model.SelectedIdx.Value();
    return {
        .Color = info.Color->Config,
        .Count = info.Count,
        .Selected = isSelected,
        .Disabled = (info.Count == 0 && !isSelected) || (item && info.Color->Config == item->ColorOrDefault()),
        .Viewed = _model.IsElementViewed(*info.Color),
        .OnClick = [self = Ref<ItemRepaintingPresenter>(this), index] { self->_model.SelectedIdx.SetValue(index); },
    };
}

// Every choice and every change of slot assigns the current item.
void ItemRepaintingPresenter::ShowChoice()
{
    const auto item = _model.CurrentItem.Value();
    ShowItem(item);
    ShowEmptyNotice(item && _model.Colors.Count() == 0);
    _selectedColorView->Init(_model.Selected() ? _model.Selected()->Config : nullptr);
    _dataSource->MarkForRefresh();
}

void ItemRepaintingPresenter::HandleNumChangedItems(const int& count)
{
    _confirmButton->SetInteractable(count > 0);
    ShowChangeCount(count > 0 ? _confirmLabelActive : _confirmLabelInactive, count);
    _resetChangeButton->SetInteractable(_model.SelectedIdx.Value() != -1);
}

void SelectableColorItemView::Describe(TypeBuilder<SelectableColorItemView>& type)
{
    type.Define<SceneBehaviour>({FIELD(BaseView, .Required = true), FIELD(_button, .Required = true),
                                 FIELD(_strokeImage, .Required = true), FIELD(_strokeSelectedColor),
                                 FIELD(_newIconGo)});
}

void RepaintConfirmationSlotView::Describe(TypeBuilder<RepaintConfirmationSlotView>& type)
{
    type.Define<AConfirmationSlotView>({FIELD(_colorIconView, .Required = true)});
}

void RepaintConfirmPopupPresenter::Describe(TypeBuilder<RepaintConfirmPopupPresenter>& type)
{
    type.Define<AConfirmPopupPresenter>(
        {FIELD(_headSlot, .Required = true), FIELD(_bodySlot, .Required = true), FIELD(_legsSlot, .Required = true)});
}

void ItemRepaintingPresenter::Describe(TypeBuilder<ItemRepaintingPresenter>& type)
{
    type.Define<AAppearancePanelPresenter>(
        {FIELD(_colorsScrollRect, .Required = true), FIELD(_selectedColorView, .Required = true),
         FIELD(_confirmPopup, .Required = true), FIELD(_confirmLabelActive), FIELD(_confirmLabelInactive)});
}

}
