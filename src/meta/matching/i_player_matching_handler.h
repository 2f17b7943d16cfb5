#pragma once

#include "meta/states/matching_info_state.h"

#include <cstdint>
#include <string>

namespace Mechanic::Matching
{

// Whoever takes the player into a battle.
class IPlayerMatchingHandler
{
public:
    virtual ~IPlayerMatchingHandler() = default;

    virtual void HandleState(Model::MatchingState state) = 0;
    virtual void HandleTransition(const std::string& serverIp, std::uint32_t serverPort, const std::string& battleId,
                                  std::int32_t teamSize) = 0;
};

}
