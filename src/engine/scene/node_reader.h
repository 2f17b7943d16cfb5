#pragma once

#include "engine/scene/node_files.h"

#include <string_view>
#include <vector>

namespace Lib::Engine
{

// Makes the nodes and components of one file, and notes which members are still to be read.
class NodeReader
{
public:
    NodeReader(NodeTree& tree, ITreeContext& context) : _tree(tree), _context(context) {}

    // The node of a text with all below it; none when it is no node. References of the text that begin with
    // "@" start at the scope; the root of a template is its own.
    std::unique_ptr<SceneNode> MakeNode(const JsonValue& json, const FilePlace& place, SceneNode* scope,
                                        bool isTemplate = false);
    std::unique_ptr<SceneNode> MakeTemplate(const JsonValue& json, const FilePlace& place);

    // A place that outlives the call.
    const FilePlace& Keep(FilePlace place) { return _tree._places.emplace_back(place); }

    void ReadLater(Object& target, const JsonValue& json, const FilePlace& place, SceneNode* scope,
                   std::string_view member = {});

private:
    std::unique_ptr<SceneNode> MakeUsed(const JsonValue& json, const FilePlace& place);
    void ReadNode(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope);
    bool ReadOwnMember(SceneNode& node, std::string_view name, const JsonValue& json, const FilePlace& place);
    void ReadComponents(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope);
    void ReadChildren(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope);
    void ReadOverrides(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope);
    void ReadOverride(SceneNode& node, const JsonMember& member, const FilePlace& place, SceneNode* scope);

    // Reads a value that stands for itself, with the usual faults.
    template <class T>
    bool Read(T& value, const JsonValue& json, const FilePlace& place);

    NodeTree& _tree;
    ITreeContext& _context;
    std::vector<std::string_view> _used; // templates that are being put in, the outermost first
};

}
