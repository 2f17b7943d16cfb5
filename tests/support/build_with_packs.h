#pragma once

#include "engine/assets/content_build.h"
#include "engine/assets/pack_writer.h"

namespace Lib::Engine
{

// Content of assets only, with compressed packs. Answers the faults.
inline std::vector<std::string> BuildWithPacks(IContentFolder& source, IContentFolder& build)
{
    PackWriter packs(source, build, PackForm::Compressed);
    auto result = BuildContent(source, packs);
    std::ranges::move(packs.Finish(*result.Store), std::back_inserter(result.Faults));
    return result.Faults;
}

}
