#include "engine_support/scene/transform_path.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"

#include <algorithm>

namespace Lib::Engine
{

TransformPath::TransformPath(const SceneNode& root, const SceneNode& descendant)
{
    for (auto* node = &descendant; node != &root;)
    {
        auto* parent = node->Parent().Get();
        if (!parent)
            throw InvalidOperationError("Descendant was not found in root's hierarchy!");
        _transformIds.push_back(node->SiblingIndex());
        node = parent;
    }
    std::ranges::reverse(_transformIds);
}

SceneNode& TransformPath::Traverse(SceneNode& root) const
{
    auto* node = &root;
    for (auto index : _transformIds)
    {
        if (index < 0 || index >= node->ChildCount())
            throw InapplicablePathForRoot();
        node = &node->Child(index);
    }
    return *node;
}

void TransformPath::Describe(TypeBuilder<TransformPath>& type) { type.Define({FIELD(_transformIds)}); }

}
