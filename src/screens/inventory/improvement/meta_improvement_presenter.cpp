#include "screens/inventory/improvement/meta_improvement_presenter.h"

#include "app/client/client_app.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/particles/particle_system.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/layout/grid_layout_group.h"
#include "engine/ui/text_label.h"
#include "engine/ui/theme.h"
#include "engine_support/pooling/object_pool.h"
#include "screens/inventory/list/item_cards.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/animated/animated_showing.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using namespace UI::Navigation;
using Pooling::ObjectPool;
using Self = MetaImprovementPresenter;
using Statistics::Client::ScreenNames;

void MetaImprovementPresenter::Init(const std::shared_ptr<Routes::MetaItemImproveRoute>& route)
{
    _model.Init(route->Item.value());
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::IMPROVEMENT);
}

void MetaImprovementPresenter::OnCreated()
{
    using Adapter = IngredientsScrollAdapter;
    auto& until = _unsubscriber;
    SubscribeWith(_model.ImprovementResult, {this, &Self::OnItemUpdate}, until);
    SubscribeWith(_model.AvailableSoftCurrency, [this](int) { UpdateButtons(); }, until);
    SubscribeWith(_model.TutorialState, {this, &Self::OnTutorialStateChange}, until);
    SubscribeWith(_model.WarningState, {this, &Self::OnWarningChange}, until);
    _model.UpdateIngredientsEvent.Add({_ingredientsScrollAdapter.Get(), &Adapter::UpdateIngredients});
    AddListenerWith(
        _model.UpdateIngredientsEvent,
        [this](auto& offered) { ShowPart(_emptyNotice, offered.empty() && _components.empty()); }, until);
    _model.AddIngredientEvent.Add({_ingredientsScrollAdapter.Get(), &Adapter::AddIngredient});
    _model.RemoveIngredientEvent.Add({this, &Self::OnRemoveIngredient});
    _model.Components.AddEvent.Add({this, &Self::OnAddComponent});
    _model.Components.RemoveEvent.Add({this, &Self::OnRemoveComponent});
    _model.Components.ClearItemsEvent.Add({this, &Self::OnClearComponents});
    _model.ItemLevelUp.Add({this, &Self::PlayLevelUpAnimation});
    _model.ItemGone.Add({this, &Self::GoBackToInventory});

    if (_backButton)
        _backButton->OnClick().Add({this, &Self::GoBackToInventory});
    _warningCancelButton->OnClick().Add({&_model, &MetaImprovementModel::CancelWarning});
    _warningOkButton->OnClick().Add({&_model, &MetaImprovementModel::OkWarning});
    _improveButton->OnClick().Add({&_model, &MetaImprovementModel::Improve});
    _resetButton->OnClick().Add({&_model, &MetaImprovementModel::ResetImprovement});

    if (const auto grid = _scrollComponents->Viewport().Node().FindComponentBelow<GridLayoutGroup>(true))
        _componentsInLine = std::max(grid->ConstraintCount(), 1);
}

void MetaImprovementPresenter::OnEnabled()
{
    _whileOn.Add(GoBackEventTrigger::Instance().Register(UILayerEnum::Screen, *this));
    _model.OnEnabled();
    _warningAnimatedElement->SetIsShown(false);
    OnClearComponents();
}

void MetaImprovementPresenter::OnDisabled()
{
    _whileOn.UnsubscribeAll();
    _model.OnDisabled();
    ShowPart(_itemLevelUpAnimationSystem, false); // or it would play again when the screen comes back
}

void MetaImprovementPresenter::GoBack(GoBackEventData& eventData)
{
    if (!ViewUtils::IsCurrentRoute<Routes::MetaItemImproveRoute>())
        return;
    eventData.StopPropogation();
    if (_model.WarningState.Value() != ImprovementWarningStates::Hidden)
        _model.CancelWarning();
    else
        GoBackToInventory();
}

void MetaImprovementPresenter::GoBackToInventory()
{
    if (!ViewUtils::IsCurrentRoute<Routes::MetaItemImproveRoute>())
        return;
    const auto item = _model.ImprovementResult.Value().ImprovingItem;
    const auto route = std::make_shared<Routes::MetaInventoryRoute>();
    route->SetSelectorItemSlot(item ? item->Config->ItemSlot() : Configs::ItemSlot::Head);
    MetaFacade::Current().Router.GoTo(route);
}

// -- the item

void MetaImprovementPresenter::OnItemUpdate(const ImprovementResult& update)
{
    auto& item = update.ImprovingItem.value();
    auto& preview = update.Result;
    auto& stats = item.Config->GetStatsByLevel(item.Level);
    auto shown = item;
    if (preview)
    {
        shown.Level = std::max(preview->ItemLevel, item.Level);
        shown.Experience = preview->ItemExperience;
    }

    _itemCard->Init(shown);
    _itemName->SetColor(item.Config->Color());
    WriteKey(_itemName, item.Config->NameKey());
    _statListView->Init(stats);
    if (shown.Level > item.Level)
        _nextLevelDiffView->Init(shown.Level, item.Config->GetStatsByLevel(shown.Level) - stats);
    else
        _nextLevelDiffView->SetInactive();
    _improvementProgressView->Init(item, preview ? preview->ExtractedExperience : 0, shown.Level);
    ShowFee(preview ? std::optional(preview->Fee) : std::nullopt);
    UpdateButtons();
}

void MetaImprovementPresenter::ShowFee(std::optional<int> fee)
{
    ShowPart(_improveButtonText, fee.has_value());
    ShowPart(_improveButtonPriceValue, fee.has_value());
    ShowPart(_softIcon, fee.has_value());
    ShowPart(_defaultImprovementButtonText, !fee);
    WriteNumber(_improveButtonPriceValue, fee.value_or(0));
}

// by the model, which has no preview any more once the player has confirmed
void MetaImprovementPresenter::UpdateButtons()
{
    const auto preview = _model.ImprovementResult.Value().Result;
    const bool isTooDear = preview && preview->Fee > _model.AvailableSoftCurrency.Value();
    _resetButton->SetInteractable(preview.has_value());
    _improveButton->SetInteractable(preview && !isTooDear);
    _improveButtonPriceValue->SetColor(Theme::Color(isTooDear ? "bad" : "text"));
}

static std::string TitleAndText(const std::string& format, const std::string& key)
{
    return Format(format, Wrapped("improvement_screen." + key + ".title"),
                  Wrapped("improvement_screen." + key + ".text"));
}

void MetaImprovementPresenter::OnTutorialStateChange(const TutorialStates& state)
{
    ShowPart(_tutorialText, state != TutorialStates::Hidden);
    ShowPart(_scrollComponents, state == TutorialStates::Hidden);
    if (state != TutorialStates::Hidden)
        WriteText(_tutorialText,
                  TitleAndText(_tutorialFormat, state == TutorialStates::Welcome ? "welcome" : "maxlevel"));
}

void MetaImprovementPresenter::OnWarningChange(const ImprovementWarningStates& state)
{
    using enum ImprovementWarningStates;
    _warningAnimatedElement->AnimateIsShown(state != Hidden);
    if (state == Hidden)
        return UpdateButtons();
    const auto* key = state == Equipped  ? "warning.equipped"
                      : state == LevelUp ? "warning.levelup"
                                         : "warning.ingredients";
    WriteText(_warningDescription, TitleAndText(_warningDescriptionFormat, key));
    ShowPart(_warningCancelButton, state != Equipped);
}

void MetaImprovementPresenter::OnRemoveIngredient(std::uint32_t itemId)
{
    if (!_ingredientsScrollAdapter->RemoveIngredientItem(itemId))
        _model.CancelRemoval();
}

void MetaImprovementPresenter::PlayLevelUpAnimation()
{
    if (!_itemLevelUpAnimationSystem)
        return;
    // its sound plays at each enabling
    ShowPart(_itemLevelUpAnimationSystem, false);
    ShowPart(_itemLevelUpAnimationSystem, true);
    _itemLevelUpAnimationSystem->Play();
}

// -- the grid: the chosen cells, then three lines of empty ones, of which some are off so that the lines are full

SceneNode& MetaImprovementPresenter::Grid() const { return _scrollComponents->Content()->Node(); }

IngredientSimpleView& MetaImprovementPresenter::TakeCell()
{
    auto& cell = ObjectPool::Take(_ingredientSimpleBlueprint, &Grid());
    cell.Init(nullptr);
    return cell;
}

void MetaImprovementPresenter::ScrollGridToTop()
{
    const int chosen = static_cast<int>(_components.size());
    const int shown = Grid().ChildCount() - chosen % _componentsInLine;
    for (int child = chosen; child < Grid().ChildCount(); ++child)
        Grid().Child(child).SetActive(child < shown);
    _scrollComponents->SetNormalizedPosition(RectAxis::Vertical, 1);
}

void MetaImprovementPresenter::OnClearComponents()
{
    constexpr int emptyLines = 3;
    _components.clear();
    ObjectPool::ReturnOrDestroyChildren(Grid());
    for (int cell = 0; cell < emptyLines * _componentsInLine; ++cell)
        TakeCell();
    ScrollGridToTop();
}

void MetaImprovementPresenter::OnAddComponent(const CollectionAddEvent<MetaInventoryItem>& added)
{
    auto& cell = TakeCell();
    cell.Node().SetSiblingIndex(added.Index);
    cell.AnimatedInit(added.Value);
    _components.insert(_components.begin() + added.Index, &cell);
    ScrollGridToTop();
}

void MetaImprovementPresenter::OnRemoveComponent(const CollectionRemoveEvent<MetaInventoryItem>& removed)
{
    const auto cell = _components.begin() + removed.Index;
    ObjectPool::ReturnOrDestroy((*cell)->Node());
    _components.erase(cell);
    ScrollGridToTop();
}

void MetaImprovementPresenter::Describe(TypeBuilder<MetaImprovementPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_backButton),
        FIELD(_ingredientsScrollAdapter, .Required = true),
        FIELD(_emptyNotice),
        FIELD(_ingredientSimpleBlueprint, .Required = true),
        FIELD(_itemCard, .Required = true),
        FIELD(_scrollComponents, .Required = true),
        FIELD(_improveButton, .Required = true),
        FIELD(_resetButton, .Required = true),
        FIELD(_tutorialText),
        FIELD(_tutorialFormat),
        FIELD(_warningDescription),
        FIELD(_warningDescriptionFormat),
        FIELD(_warningAnimatedElement, .Required = true),
        FIELD(_warningCancelButton, .Required = true),
        FIELD(_warningOkButton, .Required = true),
        FIELD(_improvementProgressView, .Required = true),
        FIELD(_statListView, .Required = true),
        FIELD(_nextLevelDiffView, .Required = true),
        FIELD(_itemName, .Required = true),
        FIELD(_improveButtonText),
        FIELD(_improveButtonPriceValue, .Required = true),
        FIELD(_softIcon),
        FIELD(_defaultImprovementButtonText),
        FIELD(_itemLevelUpAnimationSystem),
    });
}

}
