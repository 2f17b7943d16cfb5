/*
 * Tells the type descriptions which load modes there are and which fields a pack's options and its
 * description have. A field added to one of these structs stays unknown to them until it is listed
 * here as well.
 */
#include "engine/assets/asset_location.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void Describe(EnumBuilder<PackLoadMode>& values) { values.Define({VALUE(RequestedAssets), VALUE(AllAssets)}); }

void ContentPackOptions::Describe(TypeBuilder<ContentPackOptions>& type)
{
    type.Define({
        FIELD(Name),
        FIELD(Hash),
        FIELD(Crc),
        FIELD(Size),
        FIELD(Timeout),
        FIELD(RedirectLimit),
        FIELD(RetryCount),
        FIELD(LoadMode),
        FIELD(ChecksCachedCrc),
        FIELD(UsesWebRequestForFiles),
        FIELD(ClearsOtherCachedVersions),
    });
}

void PackDescription::Describe(TypeBuilder<PackDescription>& type)
{
    type.Define({FIELD(Id), FIELD(Provider), FIELD(AssetProvider), FIELD(Dependencies), FIELD(Options)});
}

}
