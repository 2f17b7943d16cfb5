#pragma once

#include "app/meta/meta_routes.h"
#include "screens/cards/entity_views.h"
#include "screens/cards/stat_views.h"
#include "screens/inventory/classes/class_selection_model.h"

namespace App::Client::Meta::Views
{

// A class's name, skills and stats.
class ClassSelectionInfoView final : public SceneBehaviour
{
public:
    void Init(const MetaInventoryPlayerClass* playerClass);

    static void Describe(TypeBuilder<ClassSelectionInfoView>& type);

private:
    Ref<InventoryClassView> _classView;
    Ref<StatListView> _statListView;
    std::vector<Ref<SkillInfoBlockView>> _skillCardViews;
};

// The screen on which the player reads about the classes, changes his own and levels it up.
class ClassSelectionPresenter final : public UI::StatefulUIComponent<ClassSelectionModel>,
                                      public UI::Routing::IUIRouteView<Routes::MetaClassSelectionRoute>
{
public:
    void Init(const std::shared_ptr<Routes::MetaClassSelectionRoute>& route) override;

    std::size_t CardCount() const { return _availableClassViews.size(); }

    static void Describe(TypeBuilder<ClassSelectionPresenter>& type);

private:
    std::shared_ptr<ClassSelectionModel> CreateModel() override { return std::make_shared<ClassSelectionModel>(); }
    void StartImpl() override;
    void SubscribeToState(Lib::Engine::CompositeDisposable& disposables) override;

    void OnClasses(const ClassSelectionModel::ClassList& list);
    Fiber ClassesViewed(std::vector<std::uint32_t> ids);
    void OnSelectedClass(const std::optional<MetaInventoryPlayerClass>& playerClass);
    void SetLeagueProgressClass(const MetaInventoryPlayerClass* playerClass);
    void ShowLevelUpPopup();

    std::vector<Ref<PlayerClassListItemView>> _availableClassViews;
    Ref<Button> _equipButton;
    Ref<Button> _levelUpButton;
    Ref<TextLabel> _levelUpPriceText;
    Ref<ClassSelectionInfoView> _infoView;
    Ref<SceneNode> _leagueProgressPanel; // a component on it may take the selected class
};

}
