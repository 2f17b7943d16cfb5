/*
 * Loads the build's tag from its asset on the first question and keeps the text until
 * ResetInstance drops it. On the writing side, SetToThisBuild fills the asset from BuildValues.
 */
#include "config/app_settings/build_tag.h"

#include "config/app_settings/build_values.h"
#include "engine/assets/catalogue.h"
#include "engine/describe/type_builder.h"

#include <optional>

namespace App::Settings
{

static std::optional<std::string> tag;

const std::string& BuildTag::GetTag()
{
    if (!tag)
    {
        auto* asset = Lib::Engine::Catalogue::LoadResource<BuildTag>("BuildTag");
        tag = asset ? asset->Tag : "???";
    }
    // The reference points into the cache, so it holds only until the next reset.
    return *tag;
}

void BuildTag::ResetInstance() { tag.reset(); }

void BuildTag::ForceUpdateTag()
{
    ResetInstance();
    GetTag();
}

void BuildTag::SetToThisBuild() { Tag = BuildValues::BuildTag; }

void BuildTag::Describe(Lib::Engine::TypeBuilder<BuildTag>& type)
{
    type.Define<Lib::Engine::Asset>({FIELD(Tag)});
    type.Prepare<&BuildTag::SetToThisBuild>();
}

}
