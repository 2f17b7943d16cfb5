/*
 * Declares the display settings of a stat: its texts, its icon, whether it is shown and how its
 * numbers are written. One base key yields the related text keys, and the dimensionality steers
 * both formatting methods.
 */
#pragma once

#include "config/stats/stat_type.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"

#include <cstdint>
#include <string>

namespace Lib::Engine
{

class Sprite;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

enum class StatDimensionality : std::int32_t
{
    Absolute = 0,
    // The value itself is a share, so 0.25 stands for 25%.
    Percent = 1,
};
void Describe(Lib::Engine::EnumBuilder<StatDimensionality>& values);

// How screens show one stat.
class StatConfig : public Lib::Engine::Asset
{
public:
    // which part of a modifier a number is
    enum class ModifierOperation : std::int32_t
    {
        Absolute = 0,
        Factor = 1,
    };

    StatType Stat = StatType::Attack;
    std::string NameKey;
    std::string IconName;
    Lib::Engine::Ref<Lib::Engine::Sprite> IconSprite;
    bool ShouldBeShown = true;
    StatDimensionality Dimensionality = StatDimensionality::Absolute;

    // A NameKey of "stat.attack" gives "stat.attack.short" here and "stat.attack.desc" below. An
    // empty one would leave just the suffix.
    std::string ShortNameKey() const { return NameKey + ".short"; }
    std::string DescriptionKey() const { return NameKey + ".desc"; }

    std::string ToDisplayString(float value) const;
    std::string ModifierToDisplayString(float value, ModifierOperation operation) const;

    static void Describe(Lib::Engine::TypeBuilder<StatConfig>& type);
};
void Describe(Lib::Engine::EnumBuilder<StatConfig::ModifierOperation>& values);

}
