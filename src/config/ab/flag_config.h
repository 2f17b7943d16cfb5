#pragma once

#include "engine/assets/asset.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic
{

// Makes an A/B flag known: the asset's name is the flag.
class FlagConfig : public Lib::Engine::Asset
{
public:
    // where the flag matters
    enum class Tag : std::int32_t
    {
        Client = 1,
        Battle = 2,
        Meta = 4,
        BattleSoft = 8, // players with and without it can meet
    };

    const std::string& Flag() const { return Name(); }
    bool HasAnyOf(Tag tags) const { return (static_cast<int>(Tags) & static_cast<int>(tags)) != 0; }

    Tag Tags{};
    std::vector<std::string> IncompatibleFlags; // for those who write tests; the game never looks at it

    static void Describe(Lib::Engine::TypeBuilder<FlagConfig>& type);
};
void Describe(Lib::Engine::EnumBuilder<FlagConfig::Tag>& values);

// All flags that are known, in preload order.
class FlagConfigsProvider
{
public:
    // made at first use, after the preload
    static const FlagConfigsProvider& Instance();

    // forgets the instance
    static void StaticInit();

    const std::vector<FlagConfig*>& Flags() const { return _flags; }

    // Those of the given flags that have one of the tags, in the order of the flag configs.
    std::vector<std::string> FilterByAnyOfTags(std::span<const std::string> flags, FlagConfig::Tag tags) const;

    // Those that a client keeps in a match with a squad.
    std::vector<std::string> FilterTeamModeFlags(std::span<const std::string> flags) const;

    // Whether no known flag begins so.
    bool IsFlagDeleted(std::string_view flag) const;

private:
    FlagConfigsProvider();

    std::vector<FlagConfig*> _flags;
};

}
