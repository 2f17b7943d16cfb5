#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// All classes, and the one for players without any.
class PlayerClassSetConfig : public Lib::Engine::Asset
{
public:
    AB<PlayerClassConfig> DefaultClass;
    std::vector<AB<PlayerClassConfig>> Classes;

    // None for an unknown id. Two classes with one id are an ArgumentError.
    PlayerClassConfig* GetPlayerClassByMetaUid(std::string_view metaUid) const;
    PlayerClassConfig* GetPlayerClassByMetaUidOrDefault(std::string_view metaUid) const;

    static void Describe(Lib::Engine::TypeBuilder<PlayerClassSetConfig>& type);

private:
    // Made at the first question, with the ids of that moment. What they name follows the A/B flags.
    mutable std::optional<Lib::Engine::Map<std::string, AB<PlayerClassConfig>>> _classByMetaUid;
};

}
