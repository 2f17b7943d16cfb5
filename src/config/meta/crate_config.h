#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"

#include <cstdint>
#include <string>

namespace Lib::Engine
{

class Material;
class SceneNode;
class Sprite;

}

namespace App::Client::Battle::Audio
{

class AudioKey;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

enum class CrateType : std::int32_t
{
    Chest = 0,
    Class = 1, // gives a player class and nothing else
};
void Describe(Lib::Engine::EnumBuilder<CrateType>& values);

// A crate, what it may contain and how it opens.
class CrateConfig : public Lib::Engine::Asset
{
public:
    std::string MetaUid;
    std::string LocalizationId;
    CrateType Type = CrateType::Chest;
    AB<LootDropTable> DropTable;

    Lib::Engine::Ref<Lib::Engine::SceneNode> BoxOpenAnimation;
    App::Client::Battle::Audio::AudioKey* BoxOpenAudioKey = nullptr;
    Lib::Engine::Ref<Lib::Engine::Material> BoxMaterial;
    Lib::Engine::Ref<Lib::Engine::Material> BoxLogoMaterial;
    Lib::Engine::Ref<Lib::Engine::Sprite> LeagueChestIcon; // where it is a reward

    // a key of the translations
    std::string Title() const { return "crate." + LocalizationId + ".name"; }
    // as the meta server names its contents
    std::string DropTableMetaUid() const { return MetaUid + "_table"; }

    static void Describe(Lib::Engine::TypeBuilder<CrateConfig>& type);
};

}
