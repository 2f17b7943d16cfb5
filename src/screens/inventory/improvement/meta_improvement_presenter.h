#pragma once

#include "app/meta/meta_routes.h"
#include "screens/inventory/improvement/ingredient_views.h"
#include "screens/inventory/improvement/progress_views.h"
#include "ui/navigation/i_go_back_event_target.h"

namespace Lib::Engine
{
class ParticleSystem;
class ScrollView;
}

namespace App::Client::Meta::Views
{

class ItemMetaCardView;

// The screen on which spare items are fed into one: the offered ones, the item, the chosen ones.
class MetaImprovementPresenter final : public SceneBehaviour,
                                       public UI::Routing::IUIRouteView<Routes::MetaItemImproveRoute>,
                                       public UI::Navigation::IGoBackEventTarget
{
public:
    static constexpr int DEFAULT_COMPONENTS_IN_LINE = 4;

    void Init(const std::shared_ptr<Routes::MetaItemImproveRoute>& route) override;
    void GoBack(UI::Navigation::GoBackEventData& eventData) override;
    void GoBackToInventory();

    static void Describe(TypeBuilder<MetaImprovementPresenter>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { _unsubscriber.UnsubscribeAll(); }

    void OnItemUpdate(const ImprovementResult& update);
    void ShowFee(std::optional<int> fee);
    void UpdateButtons();
    void OnTutorialStateChange(const TutorialStates& state);
    void OnWarningChange(const ImprovementWarningStates& state);
    void OnRemoveIngredient(std::uint32_t itemId);
    void PlayLevelUpAnimation();

    void OnAddComponent(const Lib::Basis::CollectionAddEvent<MetaInventoryItem>& added);
    void OnRemoveComponent(const Lib::Basis::CollectionRemoveEvent<MetaInventoryItem>& removed);
    void OnClearComponents();
    SceneNode& Grid() const;
    IngredientSimpleView& TakeCell();
    void ScrollGridToTop();

    Ref<Button> _backButton;
    Ref<IngredientsScrollAdapter> _ingredientsScrollAdapter;
    Ref<SceneNode> _emptyNotice;
    Ref<IngredientSimpleView> _ingredientSimpleBlueprint;
    Ref<ItemMetaCardView> _itemCard;
    Ref<Lib::Engine::ScrollView> _scrollComponents;
    Ref<Button> _improveButton;
    Ref<Button> _resetButton;
    Ref<TextLabel> _tutorialText;
    std::string _tutorialFormat = "{0}\n{1}"; // title and text
    Ref<TextLabel> _warningDescription;
    std::string _warningDescriptionFormat = "{0}\n{1}";
    Ref<AnimatedShowing> _warningAnimatedElement;
    Ref<Button> _warningCancelButton;
    Ref<Button> _warningOkButton;
    Ref<ImprovementProgressView> _improvementProgressView;
    Ref<StatListView> _statListView;
    Ref<ItemNextLevelDiffView> _nextLevelDiffView;
    Ref<TextLabel> _itemName;
    Ref<TextLabel> _improveButtonText; // with the fee, these three stand in place of the fourth
    Ref<TextLabel> _improveButtonPriceValue;
    Ref<SceneNode> _softIcon;
    Ref<TextLabel> _defaultImprovementButtonText;
    Ref<Lib::Engine::ParticleSystem> _itemLevelUpAnimationSystem;

    MetaImprovementModel _model;
    std::vector<Ref<IngredientSimpleView>> _components;
    int _componentsInLine = DEFAULT_COMPONENTS_IN_LINE;
    Unsubscriber _unsubscriber;
    Unsubscriber _whileOn;
};

}
