/*
 * Supplies player icons from a map keyed by player type, behind an interface that lets callers ask
 * for an icon without knowing the asset.
 */
#pragma once

#include "battle/foundation/model/character_profile.h"
#include "config/meta/meta_image.h"
#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

class IPlayerIconProvider
{
public:
    virtual ~IPlayerIconProvider() = default;

    // That of a woman without a profile. None when it is missing.
    virtual Image GetIcon(const Profile::Model::CharacterProfile* profile) const = 0;
};

class PlayerIconConfig : public Lib::Engine::Asset, public IPlayerIconProvider
{
public:
    Image GetIcon(const Profile::Model::CharacterProfile* profile) const override;

    static void Describe(Lib::Engine::TypeBuilder<PlayerIconConfig>& type);

private:
    // Has no setter; the type's description exposes it to the data, and GetIcon returns single
    // images by value.
    Lib::Engine::Map<Battle::Model::BattleViewType::PlayerType, Image> _icons;
};

}
