#pragma once

#include "battle/abilities/nodegraph/parameter.h"
#include "engine/base/event_list.h"
#include "engine/base/ordered_map.h"
#include "engine/describe/forward.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::NodeGraph
{

struct ParameterRename
{
    const IParameter* Param = nullptr;
    std::string PrevName;
};

// One edit; exactly one member is set.
struct ParameterBagChanges
{
    const IParameter* AddedParameter = nullptr;
    const IParameter* RemovedParameter = nullptr;
    ParameterRename RenamedParameter{};
};

// Named values of a config, as {"rate": {"$type": "Parameter<float>", "_value": 0.132}}.
class ParameterBag
{
public:
    // Which class keeps values of a type. The game adds its kinds where it registers its types.
    struct Kind
    {
        const Engine::TypeInfo* DataType;
        const Engine::ClassInfo* ParameterType;
    };
    static const std::vector<Kind>& Kinds();
    static void AddKind(const Engine::TypeInfo& dataType, const Engine::ClassInfo& parameterType);

    // raised by each edit
    Engine::EventList<const ParameterBagChanges&> OnParameterChanged;

    // none for an unknown name
    IParameter* TryGetParameter(std::string_view name) const;

    // none as well when the parameter is no T, as Parameter<float>
    template <class T>
    T* TryGetParameter(std::string_view name) const
    {
        return dynamic_cast<T*>(TryGetParameter(name));
    }

    bool ParameterExists(std::string_view name) const { return TryGetParameter(name) != nullptr; }

    // Returns the name used: the desired one, or that with the first free number behind it. A type without a kind is a
    // KeyNotFoundError.
    std::string AddParameter(std::string_view desiredName, const Engine::TypeInfo& dataType);

    template <class T>
    void AddOrSetParameter(std::string_view name, const T& value)
    {
        if (!ParameterExists(name))
            AddParameter(name, *Engine::TypePointer<T>);
        TryGetParameter(name)->SetValue(value);
    }

    // Returns the new name, which is chosen as for a new parameter.
    std::string RenameParameter(std::string_view oldName, std::string_view desiredName);

    void RemoveParameter(const IParameter& parameter);
    bool TryRemoveParameter(std::string_view name);

    std::vector<std::string> GetNames() const;

    // Entries of name and parameter, in the order of the file.
    auto begin() const { return _nameToParameter.begin(); }
    auto end() const { return _nameToParameter.end(); }

    static void Describe(Engine::TypeBuilder<ParameterBag>& type);

private:
    void OnDeserialization();
    std::string GetUniqueName(std::string_view desiredName) const;

    Engine::Map<std::string, std::unique_ptr<IParameter>> _nameToParameter;
};

}
