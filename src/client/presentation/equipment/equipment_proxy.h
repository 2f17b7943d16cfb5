#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "engine_support/pooling/poolable_object.h"

namespace App::Client::Battle::Views::Equipment::Attachment
{

class Mannequin;

}

namespace Mechanic::Battle::Impl::Client
{

// Remembers what a fighter's mannequin was last asked to wear in a battle.
class EquipmentProxy final : public Lib::Engine::SceneBehaviour, public Lib::Engine::Pooling::IStateReset
{
public:
    using Item = Shared::Component::Inventory::EquippedInventoryItem;

    Lib::Engine::Ref<App::Client::Battle::Views::Equipment::Attachment::Mannequin> Mannequin;
    Item Head{}, Body{}, Legs{}, Weapon{}, Ring{}, Wings{};

    // Asks for each item that differs in kind or level. Of a slot that has turned empty, weapon and wings go; clothes
    // stay on.
    void Dress(const Shared::Component::Inventory::EquippedItems& items, bool isMale);

    void ResetState() override { Head = Body = Legs = Weapon = Ring = Wings = {}; }

    static void Describe(Lib::Engine::TypeBuilder<EquipmentProxy>& type);

private:
    void FindMannequin();
    void TakeWeapon();
    void TakeWings();

    template <class TModel>
    void PutOn(const Item& item, bool isMale);
};

}
