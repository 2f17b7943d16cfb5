/*
 * Describes the tutorial's fields to the type builder. Five of them have underscored JSON names of
 * their own; MinHealthValue gives none, so renaming that member needs more care with stored data.
 */
#include "config/battle_rules/tutorial_config.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void TutorialConfig::Describe(Lib::Engine::TypeBuilder<TutorialConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(EquipmentLevels, .Json = "_equipmentLevels"),
        FIELD(HeadItemConfig, .Json = "_headItemConfig"),
        FIELD(BodyItemConfig, .Json = "_bodyItemConfig"),
        FIELD(LegsItemConfig, .Json = "_legsItemConfig"),
        FIELD(PlayerClass, .Json = "_playerClass"),
        FIELD(MinHealthValue),
    });
}

}
