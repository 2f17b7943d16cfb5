#pragma once

#include "engine/assets/content_fault.h"
#include "engine/assets/json.h"
#include "engine/assets/object.h"
#include "engine/describe/class_info.h"

#include <functional>
#include <memory>
#include <string_view>

// The asset store reads .blueprint and .scene files through these interfaces; the scene layer brings the
// nodes. A load has two steps, because files refer to each other in circles: first all objects of all
// files are made, then their members are read.

namespace Lib::Engine
{

// Cuts the position off a name in a reference: "Row[1]", or 0 without one. False for a wrong one.
bool TakeIndex(std::string_view& name, std::size_t& index);

// What the store does for a tree that is being read.
class ITreeContext
{
public:
    virtual ~ITreeContext() = default;

    // The text of another template, for "use"; none when there is no such file. Valid during the load.
    // Templates may use each other in circles: whoever follows them must notice.
    virtual const JsonValue* FindTemplate(std::string_view address) = 0;

    // For a fault, to stand behind an address that no file has: one that is near to it. May be empty.
    virtual std::string ExplainAddress(std::string_view address) = 0;

    // Reads the members of `json` into an object, all but "$type". References that begin with "@" are
    // looked up in the tree from the node `scope` on: the root of the template whose text it is.
    virtual void ReadMembers(Object& object, const JsonValue& json, const FilePlace& place, Object* scope) = 0;

    // The same for one member, named by a path as "Area.Centre".
    virtual void ReadMember(Object& object, std::string_view member, const JsonValue& json, const FilePlace& place,
                            Object* scope) = 0;

    virtual void Report(const FilePlace& place, std::string expected, std::string found) = 0;
};

// The objects of one .blueprint or .scene file. It stays with the store and owns them.
class INodeTree
{
public:
    virtual ~INodeTree() = default;

    // a template's root node; what stands for a scene
    virtual Object* Main() = 0;

    // Second step of the load. Answers false when the time was up before all was read; it is called again
    // then.
    virtual bool ReadMembers(ITreeContext& context, const std::function<bool()>& isTimeUp) = 0;

    // "List/Row[1]" from the node `scope` on. An empty path is the scope itself. Without a scope the
    // first name is that of a root. None when there is no such node, or more than one.
    virtual Object* FindNode(Object* scope, std::string_view path) = 0;

    // For a fault, to stand behind the path: the nodes that it may mean, or a name near to one of its steps. May be
    // empty.
    virtual std::string ExplainPath(Object* scope, std::string_view path) = 0;

    // The first of the node's components that are of this class or interface, or a later one; none without.
    virtual Object* FindComponent(Object& node, const ClassInfo& type, std::size_t index = 0) = 0;

    // The text that names the object inside this file, as "List/Row" or "List/Row:Label"; an empty one
    // for the main object. False when it is not from this tree.
    virtual bool FindPath(const Object& object, std::string& path) = 0;

    // All components, in the order in which their hooks run.
    virtual void VisitComponents(const std::function<void(Object&)>& visit) = 0;

    // The file's text as the objects stand now, with the copies of other templates written out. `members`
    // gives those of a component that differ from its defaults.
    using MemberWriter = std::function<JsonValue::Object(Object&)>;
    virtual JsonValue Write(const MemberWriter& members) = 0;
};

class INodeTreeReader
{
public:
    virtual ~INodeTreeReader() = default;

    // First step: makes nodes and components. None when not even the main object can be made.
    virtual std::unique_ptr<INodeTree> Make(const JsonValue& json, const FilePlace& place, ITreeContext& context) = 0;
};

}
