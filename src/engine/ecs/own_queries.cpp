/*
 * Enters each query's list once, filling the four places in the object from the front, where
 * AnyMatches stops at the first empty one, before the vector.
 */
#include "engine/ecs/own_queries.h"

#include <algorithm>

namespace Lib::Engine::ECS
{

void OwnQueries::Add(const Query& query)
{
    auto* list = &query.List();
    for (auto*& place : _first)
    {
        if (place == list)
            return;
        if (!place)
        {
            place = list;
            return;
        }
    }
    if (std::ranges::find(_rest, list) == _rest.end())
        _rest.push_back(list);
}

bool OwnQueries::AnyOfRestMatches() const
{
    return std::ranges::any_of(_rest, [](auto* list) { return list->Count > 0; });
}

}
