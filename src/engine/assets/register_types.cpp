/*
 * Enters the base object, the asset classes and the records that describe content files and packs
 * into the type table it is given, with Object as the first.
 */
#include "engine/assets/register_types.h"

#include "engine/assets/asset.h"
#include "engine/assets/asset_location.h"
#include "engine/assets/authored_event.h"
#include "engine/assets/baked_asset.h"
#include "engine/assets/content_list.h"
#include "engine/assets/palette.h"
#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void RegisterAssetTypes(TypeTable& types)
{
    types.Add<Object>();
    types.Add<Asset>();
    types.Add<BakedAsset>();
    types.Add<Palette>();
    types.Add<AuthoredEvent>();
    types.Add<ContentFile>();
    types.Add<CatalogueRule>();
    types.Add<PackDescription>();
}

}
