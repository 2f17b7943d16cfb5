/*
 * Holds a set of flags and answers prefix questions about it, remembering each answer until the
 * flags are replaced.
 */
#include "config/ab/ab_testing_context.h"

#include "config/ab/flag_config.h"

#include <algorithm>

namespace App::Client::Shared::ABTesting
{

void ABTestingContext::SetFlags(std::vector<std::string> flags)
{
    // Remembered answers belong to the old flags, so they must go before listeners of the event
    // ask again.
    _resultCache.Clear();
    _flags = std::move(flags);
    _flagsUpdated.Raise();
}

bool ABTestingContext::HasFlagOrPart(std::string_view flagOrPart) const
{
    if (auto* known = _resultCache.Find(flagOrPart))
        return *known;
    const bool result = std::ranges::any_of(_flags, [&](auto& flag) { return flag.starts_with(flagOrPart); });
    return _resultCache.Add(std::string(flagOrPart), result);
}

bool ABTestingContext::HasAnyHardBattleFlag() const
{
    using namespace Mechanic;
    return !FlagConfigsProvider::Instance().FilterByAnyOfTags(_flags, FlagConfig::Tag::Battle).empty();
}

}
