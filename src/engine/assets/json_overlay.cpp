/*
 * Merges by recursion: two objects whose "$type" does not conflict are walked member by member,
 * and in any other case the change replaces the base whole.
 */
#include "engine/assets/json_overlay.h"

#include <algorithm>

namespace Lib::Engine
{

static bool AreRecordsOfOneClass(const JsonValue& base, const JsonValue& changes)
{
    // Changes without "$type" fit any object; one that the base lacks counts as another class.
    auto* baseType = base.Find("$type");
    auto* newType = changes.Find("$type");
    return base.AsObject() && changes.AsObject() && (!newType || (baseType && *baseType == *newType));
}

void Overlay(JsonValue& base, JsonValue changes)
{
    if (!AreRecordsOfOneClass(base, changes))
    {
        base = std::move(changes);
        return;
    }

    auto& members = *base.AsObject();
    for (auto& change : *changes.AsObject())
    {
        if (auto known = std::ranges::find(members, change.Name, &JsonMember::Name); known != members.end())
            Overlay(known->Value, std::move(change.Value));
        else
            members.push_back(std::move(change));
    }
}

}
