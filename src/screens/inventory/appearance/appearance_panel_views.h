#pragma once

#include "screens/cards/appearance_icons.h"
#include "screens/inventory/list/i_appearance_panel_model.h"

namespace Lib::Engine::UI::LoopScroll
{
class LoopVerticalScrollRect;
}

// What the panels for painting and for remodeling have in common.

namespace App::Client::Meta::Views
{

// One slot in the confirmation: the item, and an arrow when it changes.
class AConfirmationSlotView : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<AConfirmationSlotView>& type);

protected:
    void Init(const MetaInventoryItem& destinationItem, bool showApplyEffect);

private:
    Ref<ItemAppearanceCardView> _itemIconView;
    Ref<SceneNode> _applyEffectGo;
};

// After either answer its buttons are off. A confirmed one stands until the next inventory.
class AConfirmPopupPresenter : public SceneBehaviour
{
public:
    void OnCancel();

    static void Describe(TypeBuilder<AConfirmPopupPresenter>& type);

protected:
    // none until the panel has handed it over
    virtual IAppearancePanelModel* PanelModel() const = 0;
    virtual void Bind(Unsubscriber& until) = 0;
    virtual void Commit() = 0;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void OnConfirm();

    Ref<Button> _confirmButton;
    Ref<Button> _cancelButton;
    Unsubscriber _unsubscriber;
};

// The worn item of the current slot, and two buttons.
class AAppearancePanelPresenter : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<AAppearancePanelPresenter>& type);

protected:
    // "Apply" for one change, "Apply (2)" for two
    void ShowChangeCount(const std::string& label, int count);
    void ShowItem(const std::optional<MetaInventoryItem>& item);
    void ShowEmptyNotice(bool isEmpty);

    Ref<Button> _confirmButton;
    Ref<Button> _resetChangeButton;
    Unsubscriber _unsubscriber;

private:
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    Ref<ItemAppearanceCardView> _itemCardView;
    Ref<TextLabel> _confirmButtonLabel;
    Ref<SceneNode> _emptyNotice;
};

}
