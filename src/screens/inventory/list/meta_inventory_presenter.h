/*
 * Declares the presenter of the armor screen. What the player asks for goes into the model: the
 * public commands only write a value there, and the private handlers take the changed filter,
 * scroll index, appearance mode or message as their argument. The presenter keeps references to
 * the panels, popups and buttons, plus a shared source of cells for the scroll. The model is told
 * of each disable, while the presenter's own subscriptions are dropped on destruction.
 */
#pragma once

#include "screens/inventory/list/item_cards.h"
#include "screens/inventory/list/meta_inventory_model.h"
#include "ui/loop_scroll/loop_scroll_sources.h"
#include "ui/views/initializable_ref.h"

#include <set>

namespace App::Client::Shared::Views
{
class ConfirmationPopupView;
}

namespace App::Client::Meta::Views
{

class AppearanceModeSwitchPresenter;
class ItemRemodelingPresenter;
class ItemRepaintingPresenter;
class MetaIconView;

// The armor screen: three slots, the list of one, and in its place the panels that paint and remodel.
class MetaInventoryPresenter final : public SceneBehaviour, public UI::Routing::IUIRouteView<Routes::MetaInventoryRoute>
{
public:
    // Has a Describe of its own, apart from the presenter's, because it is a separate described
    // type held by value in _scrollSettings.
    struct ScrollSettings
    {
        Ref<UI::LoopScroll::LoopVerticalScrollRect> Scroll;
        Ref<RectTransform> Selector; // frames the focused cell

        static void Describe(TypeBuilder<ScrollSettings>& type);
    };

    void Init(const std::shared_ptr<Routes::MetaInventoryRoute>& route) override;

    void SetFilter(int index) { _model.SetFilterIndex(index, false); }
    void SwitchToRepainting() { _model.AppearanceMode.SetValue(AppearanceMode::Repainting); }
    void SwitchToRemodeling() { _model.AppearanceMode.SetValue(AppearanceMode::Remodeling); }
    // An empty optional stands for no message, so OnChangePopupMessage has to handle both a
    // message and its absence.
    void CloseMessage() { _model.PopupMessage.SetValue({}); }

    static void Describe(TypeBuilder<MetaInventoryPresenter>& type);

private:
    void OnCreated() override;
    // Raised on every enable and not once at creation, so a screen that is shown again counts as
    // entering again.
    void OnEnabled() override { _isEntering = true; }
    void OnStarted() override;
    void OnUpdate() override;
    void OnDisabled() override { _model.OnDisabled(); }
    void OnDestroyed() override { _unsubscriber.UnsubscribeAll(); }

    void OnChangeFilterIndex(const int& index);
    void OnSelectedItemAdded(const Lib::Basis::CollectionAddRangeEvent<MetaInventoryItem>& added);
    void PopulateItems();
    // Being a Fiber, it may pause between steps, and the selection or the screen itself may have
    // changed by the time it goes on.
    Fiber PopulateScrollSource();
    void OnChangeScrollIndex(const int& index);
    void UpdateSelectorScroll();
    void ShowAppearanceButtons(const bool& areShown);

    void OnChangeAppearanceMode(const AppearanceMode& mode);
    Fiber BindAppearancePanel();
    void OnChangeAppearancePopup(const bool& isShown);
    void OnChangePopupMessage(const std::optional<MetaInventoryModel::Message>& message);
    void ShowPopup(const Ref<SceneNode>& popup);

    Ref<RectTransform> _selectorFilter;
    std::vector<Ref<MetaIconView>> _items;
    UI::IntInitializableRef _filterView; // what else depends on the slot
    Ref<AnimatedShowing> _mainInventoryPanel;
    Ref<AnimatedShowing> _repaintingPanel;
    Ref<AnimatedShowing> _remodelingPanel;
    Ref<AnimatedShowing> _armorInfoPanel;
    ScrollSettings _scrollSettings;
    Ref<SceneNode> _emptyNotice;
    Ref<SceneNode> _armorDescription;
    Ref<TextLabel> _armorDescriptionText;
    // A replacement needs both places: leaving out {1} would drop the description without an
    // error.
    std::string _armorDescriptionFormat = "{0}\n{1}"; // name and description
    Ref<Button> _equipItemButton;
    Ref<Button> _improveItemButton;
    Ref<AppearanceModeSwitchPresenter> _appearanceModeSwitchPresenter;
    Ref<Button> _repaintButton;
    Ref<Button> _remodelButton;
    Ref<ItemRepaintingPresenter> _itemRepaintingPresenter;
    Ref<ItemRemodelingPresenter> _itemRemodelingPresenter;
    Ref<AnimatedShowing> _popupContainerAnimatedElement;
    Ref<SceneNode> _repaintPopupGo;
    Ref<SceneNode> _remodelPopupGo;
    Ref<Shared::Views::ConfirmationPopupView> _messagePopupView;

    using Source = UI::LoopScroll::LoopScrollListSource<InventoryItemViewSetting>;
    MetaInventoryModel _model;
    // Created together with the presenter and held by shared_ptr, so another holder can keep the
    // source alive as well.
    std::shared_ptr<Source> _itemsDataSource = std::make_shared<Source>();
    bool _isEntering = false;
    FiberHandle _population;
    // A set holds each number once, so entering the same one again changes nothing.
    std::set<std::uint32_t> _itemsViewed;
    // Declared after _model and therefore destroyed before it.
    Unsubscriber _unsubscriber;
};

}
