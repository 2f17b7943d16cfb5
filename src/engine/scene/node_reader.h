#pragma once

#include "engine/scene/node_files.h"

#include <map>
#include <optional>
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
    std::unique_ptr<SceneNode> MakeNode(const JsonValue& json, const FilePlace& place, SceneNode* scope);
    std::unique_ptr<SceneNode> MakeTemplate(const JsonValue& json, const FilePlace& place);

    // Below a node with a rectangle every node has one.
    static void Adopt(SceneNode& parent, std::unique_ptr<SceneNode> child);

    // A place that outlives the call.
    const FilePlace& Keep(FilePlace place) { return _tree._places.emplace_back(place); }

    void ReadLater(Object& target, const JsonValue& json, const FilePlace& place, SceneNode* scope,
                   std::string_view member = {});

private:
    // What a key of "set" names: a member of a node, of one of its components, or a whole class of components.
    struct Setting
    {
        SceneNode* Node;
        const ClassInfo* Class; // none for the node's own members
        std::string_view Member;
    };

    // What a template offers to its user.
    struct Offer
    {
        std::map<std::string_view, std::vector<Setting>> Parameters;
        SceneNode* Slot = nullptr;
    };

    // The root of a template is told where to leave its offer.
    std::unique_ptr<SceneNode> Make(const JsonValue& json, const FilePlace& place, SceneNode* scope, Offer* offer);
    std::unique_ptr<SceneNode> MakeUsed(const JsonValue& json, const FilePlace& nodePlace, Offer& offer);
    void ReadMember(SceneNode& node, const JsonMember& member, const FilePlace& place, SceneNode* scope,
                    const Offer& used);
    bool ReadOwnMember(SceneNode& node, std::string_view name, const JsonValue& json, const FilePlace& place);
    void ReadRect(SceneNode& node, const JsonValue& json, const FilePlace& place);
    void ReadComponents(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope);
    void ReadShortComponent(SceneNode& node, const ClassInfo& type, const JsonValue& json, const FilePlace& place,
                            SceneNode* scope);
    void ReadChildren(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope);
    void ReportUnknownMember(std::string_view name, const FilePlace& place, const Offer& used);

    // in node_settings.cpp
    void ReadOverrides(SceneNode& node, const JsonValue& json, const FilePlace& place, SceneNode* scope);
    void ReadParameters(SceneNode& root, const JsonValue& json, const FilePlace& place, Offer& offer);
    void ReadSlot(SceneNode& root, const JsonValue& json, const FilePlace& place, Offer& offer);
    std::optional<Setting> FindSetting(SceneNode& node, std::string_view key, const FilePlace& place);
    void Apply(const Setting& setting, const JsonValue& json, const FilePlace& place, SceneNode* scope);

    // Reads a value that stands for itself, with the usual faults.
    template <class T>
    bool Read(T& value, const JsonValue& json, const FilePlace& place);

    NodeTree& _tree;
    ITreeContext& _context;
    std::vector<std::string_view> _used; // templates that are being put in, the outermost first
};

}
