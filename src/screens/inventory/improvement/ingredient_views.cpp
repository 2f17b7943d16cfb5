#include "screens/inventory/improvement/ingredient_views.h"

#include "config/items/wearable_item_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/cards/stat_views.h"
#include "screens/meta_access.h"
#include "screens/social/guide/tutorial_ui_target.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void AIngredientView::OnCreated() { _mainButton->OnClick().Add({this, &AIngredientView::OnClick}); }

void AIngredientView::Show(const MetaInventoryItem* item)
{
    _item = item ? std::optional(*item) : std::nullopt;
    ShowPart(_icon, item);
    ShowPart(_grade, item);
    ShowPart(_appearanceIconsView, item);
    if (!item)
        return;
    _icon->SetSprite(item->Config->Sprite());
    _grade->SetColor(item->Config->Color());
    _appearanceIconsView->Init(*item);
}

void IngredientDetailedView::Init(const IngredientItemViewModel& model)
{
    auto& item = model.Item;
    std::string stats;
    for (auto& part : PartsOf(item.Config->GetStatsByLevel(item.Level)))
        if (auto* config = FindStatConfig(part.Stat))
            stats += Format(_statFormat, config->IconName, config->ModifierToDisplayString(part.Value, part.Operation));
    WriteText(_description, Format(_format, item.Level, Wrapped(item.Config->NameKey()), stats));
    ShowPart(_blocker, !model.CanBeFused());
    Show(&item);
    TutorialUITarget::On(Node()).SetTutorialName("Ingredient_" + item.MetaUid());
}

void IngredientDetailedView::OnClick() const { PublishMessage<IngredientDetailedClickMessage>({_item.value()}); }

void IngredientSimpleView::Init(const MetaInventoryItem* item)
{
    _sequencePtr.Kill();
    _animatedCanvasGroup->SetAlpha(1);
    _mainButton->SetInteractable(item);
    Show(item);
}

void IngredientSimpleView::AnimatedInit(const MetaInventoryItem& item)
{
    Init(&item);
    _animatedCanvasGroup->SetAlpha(_startAlfaValue);
    _sequencePtr.SetTween(
        TweenTo(*_animatedCanvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1.0f, _appearDuration));
}

void IngredientSimpleView::OnClick() const
{
    if (_item)
        PublishMessage<IngredientSimpleClickMessage>({*_item});
}

// -- the list

// The view is the row's only child: it moves, and the row stays where the list has put it.
struct IngredientsScrollAdapter::IngredientHolder final : ItemViewsHolder
{
    void CollectViews() override { IngredientView = Root().Node().FindComponentBelow<IngredientDetailedView>(); }
    void Shift(float x) const { RectOf(*IngredientView).SetAnchoredPosition({x, 0}); }

    Ref<IngredientDetailedView> IngredientView;
};

std::unique_ptr<ItemViewsHolder> IngredientsScrollAdapter::CreateViewsHolder(int index)
{
    return MakeHolder<IngredientHolder>(index);
}

void IngredientsScrollAdapter::UpdateViewsHolder(ItemViewsHolder& holder)
{
    auto& row = static_cast<IngredientHolder&>(holder);
    row.Shift(0);
    row.IngredientView->Init(_data[holder.ItemIndex()]);
}

void IngredientsScrollAdapter::UpdateIngredients(const std::vector<IngredientItemViewModel>& items)
{
    StopSlide();
    if (!IsInitialized())
        Initialize();
    _data.Reset(items);
    SetPosition(0);
}

void IngredientsScrollAdapter::AddIngredient(const IngredientItemViewModel& item)
{
    const bool isAtTop = FirstVisibleIndex().value_or(0) == 0;
    _data.Insert(0, item);
    if (isAtTop)
        SetPosition(0);
}

int IngredientsScrollAdapter::IndexOf(std::uint32_t itemId) const
{
    const auto found = std::ranges::find(_data.Items(), itemId, [](auto& offered) { return offered.Item.Id; });
    return found != _data.Items().end() ? static_cast<int>(found - _data.Items().begin()) : -1;
}

bool IngredientsScrollAdapter::RemoveIngredientItem(std::uint32_t itemId)
{
    const int index = IndexOf(itemId);
    auto* holder = index >= 0 && !_slidingId ? HolderOf(index) : nullptr;
    if (!holder)
        return false;

    _slidingId = itemId;
    const float way = holder->Root().Size().x + _moveOffset;
    _tweenSequencePtr.SetTween(TweenTo([] { return 0.0f; }, [this](float x) { Slide(x); }, way, _hideAnimationDuration)
                                   .SetTarget(this)
                                   .OnComplete({this, &IngredientsScrollAdapter::EndSlide}));
    return true;
}

void IngredientsScrollAdapter::Slide(float way)
{
    if (auto* holder = _slidingId ? HolderOf(IndexOf(*_slidingId)) : nullptr)
        static_cast<IngredientHolder*>(holder)->Shift(way);
}

void IngredientsScrollAdapter::EndSlide()
{
    const int index = IndexOf(*std::exchange(_slidingId, std::nullopt));
    const auto item = _data[index].Item;
    _data.RemoveAt(index);
    PublishMessage<IngredientRemovedMessage>({item});
}

void IngredientsScrollAdapter::StopSlide()
{
    _tweenSequencePtr.Kill();
    Slide(0);
    _slidingId.reset();
}

void AIngredientView::Describe(TypeBuilder<AIngredientView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_mainButton, .Required = true), FIELD(_icon, .Required = true),
                                 FIELD(_grade, .Required = true), FIELD(_appearanceIconsView, .Required = true)});
}

void IngredientDetailedView::Describe(TypeBuilder<IngredientDetailedView>& type)
{
    type.Define<AIngredientView>({FIELD(_format), FIELD(_statFormat), FIELD(_description), FIELD(_blocker)});
}

void IngredientSimpleView::Describe(TypeBuilder<IngredientSimpleView>& type)
{
    type.Define<AIngredientView>(
        {FIELD(_animatedCanvasGroup, .Required = true), FIELD(_appearDuration), FIELD(_startAlfaValue)});
}

void IngredientsScrollAdapter::Describe(TypeBuilder<IngredientsScrollAdapter>& type)
{
    type.Define<ListAdapter>({FIELD(_hideAnimationDuration), FIELD(_moveOffset)});
}

}
