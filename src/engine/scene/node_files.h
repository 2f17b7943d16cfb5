#pragma once

#include "engine/assets/node_tree.h"
#include "engine/scene/authored_rect.h"
#include "engine/scene/scene_instance.h"
#include "engine/scene/scene_settings.h"

#include <deque>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

// Files of nodes. A .blueprint is one node, a .scene is { "settings": {...}, "roots": [ nodes ] }. A node:
//
//   { "name": "Rate", "layer": "UI", "active": false, "position": [0, 1, 0], "rotation": [0, 90, 0],
//     "scale": [1, 1, 1], "components": [ { "$type": "Button", ... } ], "children": [ nodes ] }
//
// A rotation has three angles in degrees, or the four parts of a quaternion: x, y, z, w.
// What has its default is left out. Another template is put in by its address; what stands beside it
// changes the root of that copy or adds to it, and "set" overrides members further down:
//
//   { "use": "Preloaded/UI/Star", "name": "Star0", "set": { "Glow:Image.color": "#ffcc00", "Glow.active": false } }
//
// docs/interface.md tells the short forms: a class's name as a member, "rect", "params" and "slot".

namespace Lib::Engine
{

class NodeTree final : public INodeTree
{
public:
    explicit NodeTree(std::string_view file) : _file(file) {}

    Object* Main() override;
    bool ReadMembers(ITreeContext& context, const std::function<bool()>& isTimeUp) override;
    Object* FindNode(Object* scope, std::string_view path) override;
    std::string ExplainPath(Object* scope, std::string_view path) override;
    Object* FindComponent(Object& node, const ClassInfo& type, std::size_t index) override;
    bool FindPath(const Object& object, std::string& path) override;
    void VisitComponents(const std::function<void(Object&)>& visit) override;
    JsonValue Write(const MemberWriter& members) override;

    // The scene of a file that was read completely.
    std::shared_ptr<SceneInstance> TakeScene(std::string address, SceneMode mode);

private:
    friend class NodeReader;
    friend class NodeTreeReader;

    // Members that are still to be read, in order.
    struct Part
    {
        Ref<Object> Target;
        std::string_view Member; // of an override; empty: all members
        const JsonValue* Json;
        const FilePlace* Place;
        SceneNode* Scope;
    };

    // A list of nodes of which those before Next are made. Scenes can be large, so theirs are made in slices.
    struct Siblings
    {
        const JsonValue::Array* Nodes;
        const FilePlace* Place;
        SceneNode* Parent; // none for roots
        std::size_t Next = 0;
    };

    // False when not even the main object can be made.
    bool Make(const JsonValue& json, bool isScene, ITreeContext& context);

    std::vector<SceneNode*> FindAll(Object* scope, std::string_view path) const;

    std::string _file;
    std::unique_ptr<SceneSettings> _settings; // scenes only
    std::vector<std::unique_ptr<SceneNode>> _roots;

    std::deque<Siblings> _unmade;
    std::vector<Part> _parts;
    std::size_t _nextPart = 0;
    std::deque<FilePlace> _places; // each leads to the one before it
    std::deque<std::string> _placeNames;
    std::unordered_map<SceneNode*, AuthoredRect> _rects; // until all nodes are made
};

class NodeTreeReader final : public INodeTreeReader
{
public:
    std::unique_ptr<INodeTree> Make(const JsonValue& json, const FilePlace& place, ITreeContext& context) override;
};

}
