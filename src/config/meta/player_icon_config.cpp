/*
 * Picks a player's icon by the player type in the profile and describes the map that holds the
 * icons.
 */
#include "config/meta/player_icon_config.h"

#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

Image PlayerIconConfig::GetIcon(const Profile::Model::CharacterProfile* profile) const
{
    // Without a profile the type of the empty one becomes the key, so a null pointer is never
    // followed.
    auto* icon = _icons.Find(profile ? profile->PlayerType : Profile::Model::CharacterProfile::Empty().PlayerType);
    return icon ? *icon : Image();
}

void PlayerIconConfig::Describe(TypeBuilder<PlayerIconConfig>& type) { type.Define<Asset>({FIELD(_icons)}); }

}
