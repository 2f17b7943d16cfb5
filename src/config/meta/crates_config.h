#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// All crates that the meta server may name.
class CratesConfig : public Lib::Engine::Asset
{
public:
    std::vector<AB<CrateConfig>> AllCrates;

    // none for an unknown one
    CrateConfig* GetConfigByMetaUid(std::string_view metaUid) const;
    CrateConfig* GetConfigByDropTableMetaUid(std::string_view metaUid) const;

    static void Describe(Lib::Engine::TypeBuilder<CratesConfig>& type);
};

}
