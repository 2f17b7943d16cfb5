/*
 * Collects the preloaded flag configs into one instance, made at first use, and filters lists of
 * flags against them. Both filters share a helper that walks the known configs, so results follow
 * preload order and flags without a config drop out.
 */
#include "config/ab/flag_config.h"

#include "config/resources/resource_provider.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <optional>

namespace Mechanic
{

namespace
{

std::optional<FlagConfigsProvider>& TheInstance()
{
    static std::optional<FlagConfigsProvider> instance;
    return instance;
}

template <class Condition>
std::vector<std::string> Filter(const std::vector<FlagConfig*>& known, std::span<const std::string> flags,
                                Condition condition)
{
    std::vector<std::string> chosen;
    for (auto* config : known)
        if (condition(*config) && std::ranges::find(flags, config->Flag()) != flags.end())
            chosen.push_back(config->Flag());
    return chosen;
}

}

const FlagConfigsProvider& FlagConfigsProvider::Instance()
{
    auto& instance = TheInstance();
    // The constructor is private, so the object is built here and moved in; emplace could not
    // reach it.
    if (!instance)
        instance = FlagConfigsProvider();
    return *instance;
}

// Destroys the object, so references taken from Instance() earlier must not be used afterwards.
void FlagConfigsProvider::StaticInit() { TheInstance().reset(); }

FlagConfigsProvider::FlagConfigsProvider()
{
    for (auto* config : Lib::Engine::Resources::ResourceProvider::Instance().Resources<FlagConfig>())
        _flags.push_back(config);
}

std::vector<std::string> FlagConfigsProvider::FilterByAnyOfTags(std::span<const std::string> flags,
                                                                FlagConfig::Tag tags) const
{
    return Filter(_flags, flags, [&](auto& config) { return config.HasAnyOf(tags); });
}

std::vector<std::string> FlagConfigsProvider::FilterTeamModeFlags(std::span<const std::string> flags) const
{
    // A config tagged Battle and BattleSoft (2 + 8 = 10) is dropped; one with Battle alone, or
    // with no tags, stays.
    return Filter(_flags, flags, [](auto& config) { return !config.HasAnyOf(FlagConfig::Tag::BattleSoft); });
}

bool FlagConfigsProvider::IsFlagDeleted(std::string_view flag) const
{
    // An empty text begins every name, so it counts as deleted only when no flag is known.
    return std::ranges::none_of(_flags, [&](auto* config) { return config->Flag().starts_with(flag); });
}

void FlagConfig::Describe(Lib::Engine::TypeBuilder<FlagConfig>& type)
{
    type.Define<Lib::Engine::Asset>({FIELD(Tags), FIELD(IncompatibleFlags)});
}

void Describe(Lib::Engine::EnumBuilder<FlagConfig::Tag>& values)
{
    values.DefineBits({VALUE(Client), VALUE(Battle), VALUE(Meta), VALUE(BattleSoft)});
}

}
