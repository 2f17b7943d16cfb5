/*
 * Loads the minimap of the open map when the node starts, and holds it until the node is
 * destroyed, since the image draws from it.
 */
#include "client/battle/hud/widgets/map_image.h"

#include "client/presentation/ground/map_addresses.h"
#include "client/presentation/ground/map_scenery.h"
#include "engine/describe/type_builder.h"
#include "engine/render/texture.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/raw_image.h"
#include "engine/ui/layout/fitters.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

void MapImage::OnStarted()
{
    const auto map = Graphics::MapScenery::OpenMap();
    // Leaves _load unset, which is why OnDestroyed asks whether it is valid.
    if (map.empty())
        return;

    _load = Catalogue::Load<Texture>(Graphics::MapAddresses::Minimap(map));
    // Blocks until the load has ended, so the size can be read below.
    auto* picture = _load.WaitForCompletion();
    Node().FindComponent<RawImage>()->SetTexture(picture);
    // A picture of 512 by 256 gives 2; the casts keep the fraction of other sizes.
    if (auto fitter = Node().FindComponent<AspectRatioFitter>(); fitter && picture)
        fitter->SetAspectRatio(float(picture->Width()) / float(picture->Height()));
}

void MapImage::OnDestroyed()
{
    if (_load.IsValid())
        _load.Release();
}

void MapImage::Describe(TypeBuilder<MapImage>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<RawImage>();
}

}
