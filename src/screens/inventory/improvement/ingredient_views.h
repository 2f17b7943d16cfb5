#pragma once

#include "engine/ui/lists/data_list.h"
#include "engine/ui/lists/list_adapter.h"
#include "engine_support/pooling/poolable_object.h"
#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/cards/appearance_icons.h"
#include "screens/inventory/improvement/meta_improvement_model.h"

namespace App::Client::Meta::Views
{

class AIngredientView : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<AIngredientView>& type);

protected:
    // none shows an empty place
    void Show(const MetaInventoryItem* item);

    std::optional<MetaInventoryItem> _item;
    Ref<Button> _mainButton;

private:
    void OnCreated() override;
    virtual void OnClick() const = 0;

    Ref<Image> _icon;
    Ref<Image> _grade;
    Ref<ItemColorAndModelIconsView> _appearanceIconsView;
};

// An offered item, with its level and stats.
class IngredientDetailedView final : public AIngredientView
{
public:
    void Init(const IngredientItemViewModel& model);

    static void Describe(TypeBuilder<IngredientDetailedView>& type);

private:
    void OnClick() const override;

    std::string _format;     // the level, the name, the stats
    std::string _statFormat; // the name of an icon, the figure
    Ref<TextLabel> _description;
    Ref<SceneNode> _blocker; // only dims
};

// A place in the grid of chosen items.
class IngredientSimpleView final : public AIngredientView, public Lib::Engine::Pooling::ITearDown
{
public:
    void Init(const MetaInventoryItem* item);
    void AnimatedInit(const MetaInventoryItem& item);
    void TearDown() override { _sequencePtr.Kill(); }

    void TestAnimate() { AnimatedInit(MetaInventoryItem(_item.value())); }

    static void Describe(TypeBuilder<IngredientSimpleView>& type);

private:
    void OnClick() const override;

    Ref<CanvasGroup> _animatedCanvasGroup;
    float _appearDuration = 0.2f;
    float _startAlfaValue = 0.1f;

    Lib::Engine::WeakTweenPtr<> _sequencePtr;
};

// The offered items. One that is chosen slides out, and then IngredientRemovedMessage is published.
class IngredientsScrollAdapter final : public Lib::Engine::ListAdapter
{
public:
    // ends a slide, and chooses nothing
    void UpdateIngredients(const std::vector<IngredientItemViewModel>& items);
    void AddIngredient(const IngredientItemViewModel& item);

    // False, and nothing happens, for an item that is not in view, and while another one slides.
    bool RemoveIngredientItem(std::uint32_t itemId);

    static void Describe(TypeBuilder<IngredientsScrollAdapter>& type);

private:
    struct IngredientHolder;

    std::unique_ptr<Lib::Engine::ItemViewsHolder> CreateViewsHolder(int index) override;
    void UpdateViewsHolder(Lib::Engine::ItemViewsHolder& holder) override;
    void OnDisabled() override { StopSlide(); }

    int IndexOf(std::uint32_t itemId) const;
    void Slide(float way);
    void EndSlide();
    void StopSlide();

    float _hideAnimationDuration = 0.5f;
    float _moveOffset = 0;

    Lib::Engine::DataList<IngredientItemViewModel> _data{*this};
    Lib::Engine::WeakTweenPtr<> _tweenSequencePtr;
    std::optional<std::uint32_t> _slidingId; // its row may change meanwhile
};

}
