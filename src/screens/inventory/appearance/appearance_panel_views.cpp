#include "screens/inventory/appearance/appearance_panel_views.h"

#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"
#include "net/meta/protocol/inventory_api.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void AConfirmationSlotView::Init(const MetaInventoryItem& destinationItem, bool showApplyEffect)
{
    ShowPart(_applyEffectGo, showApplyEffect);
    _itemIconView->Init(destinationItem);
}

static bool IsChangingLooks(const States::OrdersState& orders)
{
    return orders.Has<Calls::ItemChangeColorsRequest>() || orders.Has<Calls::ItemChangeModelsRequest>();
}

void AConfirmPopupPresenter::OnCreated()
{
    _confirmButton->OnClick().Add({this, &AConfirmPopupPresenter::OnConfirm});
    _cancelButton->OnClick().Add({this, &AConfirmPopupPresenter::OnCancel});
}

void AConfirmPopupPresenter::OnEnabled()
{
    if (!PanelModel())
        return Logging::DebugLogger::LogError(Name(), "Model is not set!", this);
    Bind(_unsubscriber);
    FollowState<States::OrdersState>(
        [this](auto& orders) { _confirmButton->SetInteractable(!IsChangingLooks(*orders)); }, _unsubscriber);
    HearOrderEnd(&IsChangingLooks, [this] { OnCancel(); }, _unsubscriber);
}

void AConfirmPopupPresenter::OnConfirm()
{
    // while it fades out it can still be tapped
    if (Deref(PanelModel()).ConfirmPopupIsShown.Value())
        Commit();
}

// Also by the back key. What is under way goes on.
void AConfirmPopupPresenter::OnCancel() { Deref(PanelModel()).ConfirmPopupIsShown.SetValue(false); }

void AAppearancePanelPresenter::ShowChangeCount(const std::string& label, int count)
{
    WriteText(_confirmButtonLabel, count > 1 ? Format("{0} ({1})", label, count) : label);
}

void AAppearancePanelPresenter::ShowItem(const std::optional<MetaInventoryItem>& item)
{
    ShowPart(_itemCardView, item.has_value());
    if (item)
        _itemCardView->Init(*item);
}

void AAppearancePanelPresenter::ShowEmptyNotice(bool isEmpty) { ShowPart(_emptyNotice, isEmpty); }

void AConfirmationSlotView::Describe(TypeBuilder<AConfirmationSlotView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_itemIconView, .Required = true), FIELD(_applyEffectGo)});
}

void AConfirmPopupPresenter::Describe(TypeBuilder<AConfirmPopupPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_confirmButton, .Required = true), FIELD(_cancelButton, .Required = true)});
    type.Operations({OPERATION(OnCancel)});
}

void AAppearancePanelPresenter::Describe(TypeBuilder<AAppearancePanelPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_itemCardView, .Required = true), FIELD(_confirmButton, .Required = true),
                                 FIELD(_resetChangeButton, .Required = true),
                                 FIELD(_confirmButtonLabel, .Required = true), FIELD(_emptyNotice)});
}

}
