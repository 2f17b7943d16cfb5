#include "engine_support/scene/tags.h"

#include "core/logging/debug_logger.h"
#include "engine/base/type_name.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_search.h"

#include <algorithm>

namespace Lib::Engine
{

bool TagBehaviour::HasTag(const TagObject& tag) const
{
    return std::ranges::any_of(_tags, [&](auto& known) { return known == &tag; });
}

Ref<SceneNode> TagObjectRef::FindTagged() const
{
    std::vector<TagBehaviour*> behaviours;
    FindAll(behaviours);
    for (auto* behaviour : behaviours)
        if (behaviour->HasTag(*_tag))
            return &behaviour->Node();
    return {};
}

void TagObjectRef::LogNoTag(const std::type_info& type)
{
    Logging::DebugLogger::LogError(ShortTypeName(type), "Tag is not set!");
}

void TagObject::Describe(TypeBuilder<TagObject>& type) { type.Define<Asset>({}); }
void TagBehaviour::Describe(TypeBuilder<TagBehaviour>& type) { type.Define<SceneBehaviour>({FIELD(_tags)}); }
void TagObjectRef::Describe(TypeBuilder<TagObjectRef>& type) { type.Define({FIELD(_tag)}); }

}
