#pragma once

#include "battle/match/ground/player_start_position_behaviour.h"
#include "engine/base/ordered_map.h"
#include "engine/base/vectors.h"

#include <vector>

namespace Lib::Engine
{
class TagObject;
}

namespace Mechanic::Battle::Impl::Server
{

using Shared::PlayerStartPositionType;

struct StartPosition
{
    // its place in the storage
    std::int32_t Id;
    Lib::Engine::Vector2 Position;
    float Radius;
    PlayerStartPositionType Type;
    // may be empty
    std::string Name;
};

// The start markers of the loaded scenes. There is always one: where there is none, it is made.
class StartPositionsLocalStorage
{
public:
    using StartPositions = std::vector<StartPosition>;

    // With a tag only the markers that carry it, unless none does.
    explicit StartPositionsLocalStorage(const Lib::Engine::TagObject* positionTag);

    const StartPositions& AllStartPositions() const { return _allStartPositions; }
    // a kind without markers has no entry
    const Lib::Engine::Map<PlayerStartPositionType, StartPositions>& StartPositionsByType() const
    {
        return _startPositionsByType;
    }
    // an unknown id is an IndexError
    const StartPosition& GetStartPositionById(std::int32_t id) const;

private:
    StartPositions _allStartPositions;
    Lib::Engine::Map<PlayerStartPositionType, StartPositions> _startPositionsByType;
};

}
