#pragma once

#include "engine/ecs/query.h"

#include <array>
#include <vector>

namespace Lib::Engine::ECS
{

// The queries that decide whether a system runs. Each tick asks them all, mostly in vain, so the first few
// lie in the system itself.
class OwnQueries
{
public:
    void Add(const Query& query);

    bool IsEmpty() const { return !_first[0]; }

    bool AnyMatches() const
    {
        for (auto* list : _first)
        {
            if (!list)
                return false;
            if (list->Count > 0)
                return true;
        }
        return AnyOfRestMatches();
    }

private:
    bool AnyOfRestMatches() const;

    std::array<const QueryList*, 4> _first{};
    std::vector<const QueryList*> _rest;
};

}
