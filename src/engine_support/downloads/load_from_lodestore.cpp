/*
 * Describes the fields of the two loaders, the asset reference and both events, to the type
 * system; the loading itself lies in their template base.
 */
#include "engine_support/downloads/load_from_lodestore.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine::Assets
{

void LoadSpriteFromLodestore::Describe(TypeBuilder<LoadSpriteFromLodestore>& type)
{
    type.Define<SceneBehaviour>({FIELD(AssetRef), FIELD(OnLoaded), FIELD(OnReleased)});
}

void LoadVideoClipFromLodestore::Describe(TypeBuilder<LoadVideoClipFromLodestore>& type)
{
    type.Define<SceneBehaviour>({FIELD(AssetRef), FIELD(OnLoaded), FIELD(OnReleased)});
}

}
