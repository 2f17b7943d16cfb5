/*
 * Serves the starting kits. GetClass maps a type to one of the three StartClass members, and a kit
 * in turn gives its first player class or the ids of what it holds. GetClass returns a reference
 * into the config, so a kit lives no longer than the StartClassesConfig that it came from.
 */
#include "config/classes/start_classes_config.h"

#include "config/ab/ab_config.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/items/item_configs.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

PlayerClassConfig* StartClassesConfig::StartClass::DefaultPlayerClass() const
{
    return PlayerClasses.empty() ? nullptr : PlayerClasses.front().Config();
}

std::vector<std::string> StartClassesConfig::StartClass::GetEquipmentMetaUids() const
{
    // A kit with two classes gives five ids: theirs in list order, then head, body and legs. Ring,
    // wings and weapons are left out. An empty MetaUid is added as it is. The references are used
    // without a check, so they have to be set.
    std::vector<std::string> ids;
    for (auto& playerClass : PlayerClasses)
        ids.push_back(playerClass->MetaUid);
    ids.push_back(HeadItemConfig->MetaUid);
    ids.push_back(BodyItemConfig->MetaUid);
    ids.push_back(LegsItemConfig->MetaUid);
    return ids;
}

const StartClassesConfig::StartClass& StartClassesConfig::GetClass(StartClassType startClassType) const
{
    // Without a default case, compilers can warn when a new enumerator isn't handled here.
    switch (startClassType)
    {
    case StartClassType::Melee:
        return MeleeClass;
    case StartClassType::Mage:
        return MageClass;
    case StartClassType::Range:
        return RangeClass;
    }
    // Reached by a number cast to the enum that is none of its values 0, 10 and 20, such as 1.
    throw Lib::Engine::OutOfRangeError(Lib::Engine::Format("No start class {0}", startClassType), "startClassType");
}

void Describe(Lib::Engine::EnumBuilder<StartClassType>& values)
{
    values.Define({VALUE(Melee, "melee"), VALUE(Mage, "mage"), VALUE(Range, "range")});
}

void StartClassesConfig::StartClass::Describe(Lib::Engine::TypeBuilder<StartClass>& type)
{
    // The kit is a plain struct inside the config and no asset of its own, so Define gets no base
    // types here, unlike the one for StartClassesConfig.
    type.Define({
        FIELD(HeadItemConfig),
        FIELD(BodyItemConfig),
        FIELD(LegsItemConfig),
        FIELD(RingItemConfig),
        FIELD(WingsItemConfig),
        FIELD(WeaponMeleeConfig),
        FIELD(WeaponRangedConfig),
        FIELD(Description),
        FIELD(LootPoints),
        FIELD(PlayerClasses, .Json = "_playerClasses"),
    });
}

void StartClassesConfig::Describe(Lib::Engine::TypeBuilder<StartClassesConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(StartSoftCurrency),
        FIELD(StartHardCurrency),
        FIELD(MeleeClass),
        FIELD(MageClass),
        FIELD(RangeClass),
    });
}

}
