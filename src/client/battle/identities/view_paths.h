#pragma once

#include "battle/foundation/model/battle_view_type.h"

#include <string_view>

// The preloaded templates of views that no config names.
namespace Mechanic::Battle::Impl::Client::ViewPaths
{

inline constexpr std::string_view PLAYER_MALE = "Actors/PlayerMale";
inline constexpr std::string_view PLAYER_FEMALE = "Actors/PlayerFemale";
inline constexpr std::string_view SPOILER = "Spoiler";
inline constexpr std::string_view TARGETING_SPOILER = "TargetingSpoiler";
inline constexpr std::string_view AUDIO_EFFECT = "Audio/AudioEffect";
inline constexpr std::string_view TEAMMATE_RAISE_CIRCLE = "TeammateRevivalCircle";

constexpr std::string_view Of(Model::BattleViewType::PlayerType type)
{
    return type == Model::BattleViewType::PlayerType::PlayerFemale ? PLAYER_FEMALE : PLAYER_MALE;
}

}
