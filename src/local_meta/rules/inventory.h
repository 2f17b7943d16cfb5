#pragma once

#include "local_meta/account.h"

// Answers leave out what has vanished from the content: clients fail on a worn thing that they don't know.
namespace App::LocalMeta
{

Models::EquipmentData ViewEquipment(const Account& account);
Models::PlayerInventoryResult ViewInventory(const Account& account);

// An absent item empties its slot; an absent class leaves the one that is worn.
Models::EquipmentUpdateData ChangeEquipment(Account& account, const Calls::EquipmentUpdateRequest& request);
Models::ItemLevelUpResult LevelUpItem(Account& account, const Calls::ItemLevelUpRequest& request);
Models::ItemLevelUpResult LevelUpClass(Account& account, const Calls::ClassLevelUpRequest& request);
Models::EquipmentUpdateData ChangeColors(Account& account, const Calls::ItemChangeColorsRequest& request);
Models::EquipmentUpdateData ChangeModels(Account& account, const Calls::ItemChangeModelsRequest& request);

// In accounts from before the best armor's levels cost what they do, who was half-way to the next one still is.
void KeepProgress(Account& account);

// for other rules
void Wear(Account& account, const Models::InventoryItem& item);
Models::InventoryPlayerClass* FindOwnedClass(Account& account, std::string_view id);

}
