#pragma once

#include "engine/base/error.h"
#include "engine/describe/forward.h"

#include <cstdint>
#include <vector>

namespace Lib::Engine
{

class SceneNode;

// The way from a node down to one below it, which can be walked again in another copy of the tree.
class TransformPath
{
public:
    class InapplicablePathForRoot : public InvalidOperationError
    {
    public:
        InapplicablePathForRoot()
            : InvalidOperationError("Trying to apply a path to a root which has a different hierarchy")
        {}
    };

    TransformPath() = default;

    // A node that isn't the root or below it is an InvalidOperationError.
    TransformPath(const SceneNode& root, const SceneNode& descendant);

    // Where the path leads from this root. Too few children on the way are an InapplicablePathForRoot.
    SceneNode& Traverse(SceneNode& root) const;

    static void Describe(TypeBuilder<TransformPath>& type);

private:
    std::vector<std::int32_t> _transformIds; // from the root's child on
};

}
