/*
 * Offers the player's classes as cards and follows which one is selected. The model waits for the
 * first inventory, builds the cards and publishes the list, then the selected card; a click on a
 * card comes back through Select and publishes both again. The window draws the list on its fixed
 * views, and when a class other than the initial one is picked it tells the caller and hides
 * itself. Its subscriptions last until it is disabled.
 */
#include "screens/leagues/leaderboard/class_filter.h"

#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

Lib::Engine::Stream<std::shared_ptr<States::InventoryState>> FirstInventory()
{
    // States without an inventory are passed over, so a subscriber may dereference Inventory.
    return Lib::Basis::ToObservable(StateOf<States::InventoryState>()).First([](auto& state) {
        return bool(state->Inventory);
    });
}

}

namespace App::Client::Meta::Views::Leaderboard
{

void ClassSelectionModel::OnEnabled(const PlayerClassConfig* defaultSelectedClass)
{
    _disposeOnDisable.Add(FirstInventory().Subscribe(
        [this, defaultSelectedClass](auto& state) { HandleInventory(*state->Inventory, defaultSelectedClass); }));
}

void ClassSelectionModel::HandleInventory(const Mechanic::Inventory::Model::MetaInventory& inventory,
                                          const PlayerClassConfig* selected)
{
    const Lib::Engine::Delegate<void(const PlayerClassConfig*)> select(this, &ClassSelectionModel::Select);
    const auto list = std::make_shared<ClassList::element_type>();
    for (auto& playerClass : OwnedAndOtherClasses(inventory, false))
        list->push_back({.Class = playerClass, .OnClick = [select, config = playerClass.Config] { select(config); }});
    Announce(list, selected);
}

void ClassSelectionModel::Select(const PlayerClassConfig* config)
{
    // No selection counts as null here, so unselecting twice does nothing, and neither does a
    // click on the selected card. Before the list exists there is nothing to mark.
    auto& before = SelectedClass.Value();
    if (Classes.Value() && config != (before ? before->Config : nullptr))
        Announce(ClassList(Classes.Value()), config);
}

void ClassSelectionModel::Announce(const ClassList& list, const PlayerClassConfig* selected)
{
    // Stays empty when the wanted class is null or not among the cards.
    std::optional<MetaInventoryPlayerClass> found;
    for (auto& card : *list)
        if ((card.IsSelected = card.Class->Config == selected))
            found = card.Class;
    // After a selection this is the same list object with other marks, so its pointer alone would
    // show no change. The marks are set before either value is published.
    Classes.SetAndNotify(list);
    SelectedClass.SetAndNotify(found);
}

void ShowClasses(const std::vector<Ref<PlayerClassListItemView>>& views, const ClassSelectionModel::ClassList& list)
{
    // The views set the count: with 8 views and 5 classes the last 3 get an empty model, and with
    // 10 classes the last 2 are not shown.
    for (std::size_t index = 0; index < views.size(); ++index)
        views[index]->Init(list && index < list->size() ? (*list)[index] : PlayerClassListItemViewModel());
}

// -- the window

void ClassSelectionModalView::OnCreated() { _closeButton->OnClick().Add({this, &ClassSelectionModalView::Close}); }

void ClassSelectionModalView::Initialize(const PlayerClassConfig* selected, const Callback& classSelectedCallback,
                                         std::shared_ptr<UI::ModalWindows::IModalSetting> setting)
{
    _modalSetting = std::move(setting);
    _model.OnEnabled(selected);
    _disposables.Add(_model.Classes.Subscribe([this](auto& list) { ShowClasses(_availableClassViews, list); }));
    // The callback arrives by reference but is captured as a copy, since a pick comes long after
    // this call has returned. The initial class is announced too, and the comparison with it keeps
    // the window from closing at once.
    _disposables.Add(_model.SelectedClass.Subscribe([=, this](auto& picked) {
        if (!picked || picked->Config == selected || !_modalSetting)
            return;
        classSelectedCallback(picked->Config);
        Close();
    }));
}

void ClassSelectionModalView::Close()
{
    // The pointer is taken out before Hide, so a second call, or one made while hiding, does
    // nothing.
    if (const auto setting = std::exchange(_modalSetting, nullptr))
        setting->Hide();
}

void ClassSelectionModalView::OnDisabled()
{
    _disposables.Clear();
    _model.OnDisabled();
    _modalSetting = nullptr;
}

void ClassSelectionModalView::Describe(TypeBuilder<ClassSelectionModalView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_availableClassViews, .Required = true), FIELD(_closeButton, .Required = true)});
}

}
