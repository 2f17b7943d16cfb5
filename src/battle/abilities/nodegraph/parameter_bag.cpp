/*
 * Keeps parameters by name and reports successful edits to listeners. Which class holds a value
 * type comes from one list of kinds shared by all bags, so AddKind has to run before a parameter
 * of that type can be added. A parameter stores its name as well as being filed under it; adding,
 * renaming and loading keep the two equal. The map is changed first and the event raised last, so
 * listeners find the edit done.
 */
#include "battle/abilities/nodegraph/parameter_bag.h"

#include "battle/abilities/nodegraph/type_extension.h"
#include "core/logging/debug_logger.h"
#include "engine/base/engine_log.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/values.h"

#include <algorithm>

namespace Lib::NodeGraph
{

namespace
{

constexpr std::string_view Tag = "ParameterBag";

std::vector<ParameterBag::Kind>& KindList()
{
    static auto& kinds = *new std::vector<ParameterBag::Kind>;
    return kinds;
}

// The result points into the list and is good only until a kind is added, which may move the
// entries.
const ParameterBag::Kind* FindKind(const Engine::TypeInfo& dataType)
{
    auto kind = std::ranges::find(KindList(), &dataType, &ParameterBag::Kind::DataType);
    return kind == KindList().end() ? nullptr : &*kind;
}

std::unique_ptr<IParameter> Create(const ParameterBag::Kind& kind, std::string name)
{
    Engine::WholeObject object{Engine::Create(*kind.ParameterType), kind.ParameterType};
    // The cast comes before ownership, as the unique_ptr deletes through IParameter and needs a
    // pointer to exactly that base.
    std::unique_ptr<IParameter> parameter(static_cast<IParameter*>(Engine::Cast(object, Engine::TypeOf<IParameter>())));
    parameter->Rename(std::move(name));
    return parameter;
}

}

const std::vector<ParameterBag::Kind>& ParameterBag::Kinds() { return KindList(); }

// The first class given for a data type stays; later calls for the same type change nothing.
void ParameterBag::AddKind(const Engine::TypeInfo& dataType, const Engine::ClassInfo& parameterType)
{
    if (!parameterType.New)
        return Engine::EngineLog::Error("Cant find a constructor for parameter {0}", parameterType.Name);
    // tests may register all types again
    if (!FindKind(dataType))
        KindList().push_back({&dataType, &parameterType});
}

IParameter* ParameterBag::TryGetParameter(std::string_view name) const
{
    auto* parameter = _nameToParameter.Find(name);
    return parameter ? parameter->get() : nullptr;
}

std::string ParameterBag::GetUniqueName(std::string_view desiredName) const
{
    // With "rate" and "rate 1" taken, "rate" becomes "rate 2". The number goes behind the desired
    // name as it stands, so "rate 1" becomes "rate 1 1".
    std::string name(desiredName);
    for (int number = 1; _nameToParameter.Contains(name); ++number)
        name = Engine::Format("{0} {1}", desiredName, number);
    return name;
}

std::string ParameterBag::AddParameter(std::string_view desiredName, const Engine::TypeInfo& dataType)
{
    // Looked up before the map is touched: an unknown type throws with the bag unchanged and no
    // event raised.
    auto* kind = FindKind(dataType);
    if (!kind)
        throw Engine::KeyNotFoundError("No kind of parameter holds " + PrettyName(dataType));
    auto name = GetUniqueName(desiredName);
    auto& parameter = _nameToParameter.Add(name, Create(*kind, name));
    OnParameterChanged.Raise({.AddedParameter = parameter.get()});
    return name;
}

std::string ParameterBag::RenameParameter(std::string_view oldName, std::string_view desiredName)
{
    // `oldName` may be a view of the parameter's own name, which Rename replaces. The copy serves
    // for the removal and the event.
    std::string prevName(oldName);
    auto* place = _nameToParameter.Find(oldName);
    if (!place)
    {
        Engine::Logging::DebugLogger::LogError(Tag, Engine::Format("parameter {0} not found!", oldName));
        return prevName;
    }
    // Chosen while the old entry is still there, so the present name counts as taken: renaming
    // "rate" to "rate" gives "rate 1".
    auto newName = GetUniqueName(desiredName);
    // Taken out before the entry goes. The object stays the same, so pointers to the parameter
    // survive a rename.
    auto parameter = std::move(*place);
    _nameToParameter.Remove(prevName);
    parameter->Rename(newName);
    auto& renamed = _nameToParameter.Add(newName, std::move(parameter));
    OnParameterChanged.Raise({.RenamedParameter = {renamed.get(), prevName}});
    return newName;
}

void ParameterBag::RemoveParameter(const IParameter& parameter)
{
    if (!TryRemoveParameter(parameter.Name()))
        Engine::Logging::DebugLogger::LogError(Tag, Engine::Format("parameter {0} not found!", parameter.Name()));
}

bool ParameterBag::TryRemoveParameter(std::string_view name)
{
    auto* place = _nameToParameter.Find(name);
    if (!place)
        return false;
    // the name may be the parameter's own
    auto removed = std::move(*place);
    _nameToParameter.Remove(name);
    // The parameter lives until this method returns: listeners may still read it but must not keep
    // the pointer.
    OnParameterChanged.Raise({.RemovedParameter = removed.get()});
    return true;
}

std::vector<std::string> ParameterBag::GetNames() const
{
    std::vector<std::string> names;
    for (auto& [name, parameter] : _nameToParameter)
        names.push_back(name);
    return names;
}

// Files name parameters by their keys. Those of a class that their kind no longer uses are brought to the present one.
void ParameterBag::OnDeserialization()
{
    for (auto& [name, parameter] : _nameToParameter)
    {
        // An entry without a parameter keeps its key; TryGetParameter gives none for it.
        if (!parameter)
            continue;
        parameter->Rename(name);
        auto* kind = FindKind(parameter->GetValueType());
        if (!kind || kind->ParameterType == &Engine::TypeOf(*parameter))
            continue;
        auto migrated = Create(*kind, name);
        // The kind was found by the old parameter's value type, so the new one holds the same
        // type. The value must be taken before the assignment below, which destroys the old
        // parameter.
        migrated->SetValue(*parameter);
        parameter = std::move(migrated);
    }
}

void ParameterBag::Describe(Engine::TypeBuilder<ParameterBag>& type)
{
    type.Define({
        FIELD(_nameToParameter, .IsWhole = true),
    });
    type.AfterLoad<&ParameterBag::OnDeserialization>();
}

}
