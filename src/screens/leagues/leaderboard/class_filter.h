/*
 * Declares the choice of a class for the leaderboard: a model with the cards and the selected one
 * as observable values, and a modal window on top of it. Setting carries the arguments until the
 * window is built and then passes them to Initialize along with itself, which gives the window the
 * means to hide.
 */
#pragma once

#include "engine/loop/streams/observable_value.h"
#include "meta/states/inventory_state.h"
#include "screens/cards/class_views.h"
#include "ui/modals/a_animated_modal_setting.h"

namespace App::Client::Meta::Views
{

// one value: the first state with an inventory
Lib::Engine::Stream<std::shared_ptr<States::InventoryState>> FirstInventory();

}

namespace App::Client::Meta::Views::Leaderboard
{

using Mechanic::Meta::Configs::PlayerClassConfig;

// All classes, the player's own first, with one of them or none selected. It is listed once for each enabling.
class ClassSelectionModel final : public Lib::Engine::Receiver
{
public:
    using ClassList = std::shared_ptr<std::vector<PlayerClassListItemViewModel>>;

    Lib::Engine::ObservableValue<ClassList> Classes; // none before the inventory
    // Empty while nothing is selected, and also when the default class is not in the list.
    Lib::Engine::ObservableValue<std::optional<MetaInventoryPlayerClass>> SelectedClass;

    void OnEnabled(const PlayerClassConfig* defaultSelectedClass);
    // Ends the wait for the inventory; the two published values stay as they are.
    void OnDisabled() { _disposeOnDisable.Clear(); }
    // Has no effect before the list exists.
    void UnselectAllClasses() { Select(nullptr); }

private:
    void HandleInventory(const Mechanic::Inventory::Model::MetaInventory& inventory, const PlayerClassConfig* selected);
    void Select(const PlayerClassConfig* config);
    void Announce(const ClassList& list, const PlayerClassConfig* selected);

    Lib::Engine::CompositeDisposable _disposeOnDisable;
};

// A null list gives each view an empty model.
void ShowClasses(const std::vector<Ref<PlayerClassListItemView>>& views, const ClassSelectionModel::ClassList& list);

// The window in which the player picks the class of the leaderboard.
class ClassSelectionModalView final : public SceneBehaviour
{
public:
    using Callback = Lib::Engine::Delegate<void(const PlayerClassConfig*)>;

    class Setting final : public UI::ModalWindows::AAnimatedModalSetting<ClassSelectionModalView>
    {
    public:
        Setting(const PlayerClassConfig* selected, Callback classSelectedCallback)
            : _selected(selected),
              _classSelectedCallback(std::move(classSelectedCallback))
        {}

    private:
        std::string BlueprintName() const override { return "ClassSelectionModalView"; }
        // The window gets a shared pointer to this setting and holds it until it closes or is
        // disabled.
        void InitView(ClassSelectionModalView& view) override
        {
            view.Initialize(_selected, _classSelectedCallback, Shared());
        }

        // Not owned. With null no class is marked at first, and a pick of any card counts as a
        // change.
        const PlayerClassConfig* _selected;
        Callback _classSelectedCallback;
    };

    // Needed at each showing, as OnDisabled drops the subscriptions made here.
    void Initialize(const PlayerClassConfig* selected, const Callback& classSelectedCallback,
                    std::shared_ptr<UI::ModalWindows::IModalSetting> setting);

    std::size_t CardCount() const { return _availableClassViews.size(); }

    static void Describe(TypeBuilder<ClassSelectionModalView>& type);

private:
    void OnCreated() override;
    void OnDisabled() override;
    void Close();

    // Their number limits how many classes can be shown.
    std::vector<Ref<PlayerClassListItemView>> _availableClassViews;
    Ref<Button> _closeButton;

    ClassSelectionModel _model;
    // Null before Initialize and after Close. While it is null, picks no longer reach the
    // callback.
    std::shared_ptr<UI::ModalWindows::IModalSetting> _modalSetting;
    Lib::Engine::CompositeDisposable _disposables;
};

}
