#pragma once

#include "battle/foundation/model/level_up_calculator.h"
#include "core/bus/reactive_collection.h"
#include "core/bus/unsubscriber.h"
#include "screens/inventory/list/i_appearance_panel_model.h"

namespace App::Client::Meta::Views
{

using Mechanic::Inventory::Impl::Client::LevelUpCalculator;

enum class ImprovementWarningStates : std::uint8_t
{
    Hidden = 0,
    Equipped = 1,
    BrakeIngredients = 2,
    LevelUp = 4
};

// the screen's own hints
enum class TutorialStates : std::uint8_t
{
    Hidden = 0,
    Welcome = 1,
    MaxLevel = 2
};

struct ImprovementResult
{
    std::optional<MetaInventoryItem> ImprovingItem;
    std::optional<LevelUpCalculator::Result> Result; // none without ingredients
};

struct IngredientItemViewModel
{
    MetaInventoryItem Item;
    bool IsEquipped = false;

    bool CanBeFused() const { return !Item.IsBlocked && !IsEquipped; }
};

// An offered item was tapped; it has slid out of its list; a chosen one was tapped.
struct IngredientDetailedClickMessage
{
    MetaInventoryItem Item;
};

struct IngredientRemovedMessage
{
    MetaInventoryItem Item;
};

struct IngredientSimpleClickMessage
{
    MetaInventoryItem Item;
};

// Which items are sacrificed for one, and what that will make of it.
//
// - An item is either offered or chosen, never both. On its way from one to the other no second one sets out.
// - Choices outlive a new inventory, as far as they still can be sacrificed.
class MetaImprovementModel final : public Lib::Engine::Receiver
{
public:
    Lib::Basis::IntReactiveProperty AvailableSoftCurrency;
    Lib::Basis::ReactiveProperty<TutorialStates> TutorialState;
    Lib::Basis::ReactiveProperty<ImprovementWarningStates> WarningState;
    Lib::Basis::ReactiveProperty<Views::ImprovementResult> ImprovementResult;
    Lib::Basis::ReactiveCollection<MetaInventoryItem> Components; // in the order chosen

    Lib::Engine::EventList<const std::vector<IngredientItemViewModel>&> UpdateIngredientsEvent;
    Lib::Engine::EventList<const IngredientItemViewModel&> AddIngredientEvent;
    // is answered by IngredientRemovedMessage, or by CancelRemoval
    Lib::Engine::EventList<std::uint32_t> RemoveIngredientEvent;
    Lib::Engine::EventList<> ItemLevelUp;
    Lib::Engine::EventList<> ItemGone;

    void Init(const MetaInventoryItem& item);
    void OnEnabled();
    void OnDisabled();

    // asks first
    void Improve() { WarningState.SetValue(ImprovementWarningStates::LevelUp); }
    void OkWarning();
    void CancelWarning() { WarningState.SetValue(ImprovementWarningStates::Hidden); }

    void ResetImprovement();
    void CancelRemoval();

    bool IsEquipped(const MetaInventoryItem& item) const;
    IngredientItemViewModel GetItemViewModel(const MetaInventoryItem& item) const { return {item, IsEquipped(item)}; }
    static int GetPlayerLeftOverExp() { return 0; }

private:
    void HandleInventoryState(const InventoryPtr& inventory);
    void ForgetRefusedImprovement();
    void Refresh();
    void KeepValidComponents();
    void ResetIngredients();
    void UpdateImprovementItem();
    void OnComponentsCountChangeEvent(int count);
    bool IsAtMaxLevel() const;
    void ShowHint();

    void OnIngredientDetailed(const IngredientDetailedClickMessage& message);
    void OnIngredientRemoved(const IngredientRemovedMessage& message);
    void OnIngredientSimple(const IngredientSimpleClickMessage& message);

    InventoryPtr _inventory;
    std::optional<MetaInventoryItem> _improvingItem;
    bool _isRemovingIngredient = false;
    bool _updateImprovingResultSilently = false;
    bool _awaitsInventory = false; // which tells what became of an improvement
    Lib::Basis::Unsubscriber _unsubscribeOnDisable;
};

}
