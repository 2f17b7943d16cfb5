#pragma once

#include <cstdint>
#include <string_view>

namespace App::Client::Meta::Views::Friends
{

struct FriendErrors
{
    // what the player is told when an offer of friendship, or its acceptance, is refused
    static std::string_view GetLocalizationKeyByCode(std::uint32_t errorCode);
};

}
