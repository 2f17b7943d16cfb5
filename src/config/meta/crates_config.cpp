/*
 * Looks crates up in one list by either of two ids through FindConfig, so both searches scan from
 * the front and compare the ids of the variants for the current flags.
 */
#include "config/meta/crates_config.h"

#include "config/ab/ab_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/find_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

CrateConfig* CratesConfig::GetConfigByMetaUid(std::string_view metaUid) const
{
    return FindConfig(AllCrates, &CrateConfig::MetaUid, metaUid);
}

CrateConfig* CratesConfig::GetConfigByDropTableMetaUid(std::string_view metaUid) const
{
    return FindConfig(AllCrates, &CrateConfig::DropTableMetaUid, metaUid);
}

void CratesConfig::Describe(TypeBuilder<CratesConfig>& type)
{
    // The Json name differs from the member's.
    type.Define<Asset, IABConfig>({FIELD(AllCrates, .Json = "_allCrates")});
}

}
