#pragma once

#include "battle/abilities/nodegraph/type_extension.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_info.h"

#include <concepts>
#include <string>
#include <utility>

namespace Lib::NodeGraph
{

// A named value of one of the kinds that bags hold.
//
// Values are asked for by type. A float may be read and set as one that can be missing and the other way round, an
// object as one of its bases; numbers are never converted. Anything else is a CastError.
class IParameter
{
public:
    virtual ~IParameter() = default;

    virtual const std::string& Name() const = 0;
    virtual const Engine::TypeInfo& GetValueType() const = 0;

    // The bag knows its parameters by name: rename them there.
    virtual void Rename(std::string newName) = 0;

    // takes over the value of another one
    virtual void SetValue(const IParameter& other) = 0;

    template <class T>
    T GetValue() const
    {
        T value{};
        ReadValue(&value, *Engine::TypePointer<T>);
        return value;
    }

    // a missing value is refused
    template <class T>
        requires(!std::derived_from<T, IParameter>)
    void SetValue(const T& value)
    {
        WriteValue(&value, *Engine::TypePointer<T>);
    }

    static void Describe(Engine::TypeBuilder<IParameter>& type);

protected:
    virtual void ReadValue(void* value, const Engine::TypeInfo& type) const = 0;
    virtual void WriteValue(const void* value, const Engine::TypeInfo& type) = 0;
};

[[noreturn]] void ThrowWrongGet(const Engine::TypeInfo& wanted, const Engine::TypeInfo& actual);
[[noreturn]] void ThrowWrongSet(const Engine::TypeInfo& given, const Engine::TypeInfo& actual);

// False, and no change, for a missing value and for one that is not of the type `to`.
bool ConvertParameter(const void* from, const Engine::TypeInfo& fromType, void* to, const Engine::TypeInfo& toType);

// TValue is a plain value or a pointer to an asset. Files call the class "Parameter<float>", "Parameter<AudioKey>".
template <class TValue>
class Parameter final : public IParameter
{
public:
    Parameter() = default;
    explicit Parameter(std::string name) : _name(std::move(name)) {}

    const std::string& Name() const override { return _name; }
    const Engine::TypeInfo& GetValueType() const override { return *Engine::TypePointer<TValue>; }
    void Rename(std::string newName) override { _name = std::move(newName); }
    using IParameter::SetValue;
    void SetValue(const IParameter& other) override { _value = other.GetValue<TValue>(); }

    static void Describe(Engine::TypeBuilder<Parameter>& type)
    {
        type.Name("Parameter<" + PrettyName(*Engine::TypePointer<TValue>) + ">");
        type.template Define<IParameter>({
            FIELD(_value),
        });
    }

protected:
    void ReadValue(void* value, const Engine::TypeInfo& type) const override
    {
        if (!ConvertParameter(&_value, GetValueType(), value, type) && &type != &GetValueType())
            ThrowWrongGet(type, GetValueType());
    }
    void WriteValue(const void* value, const Engine::TypeInfo& type) override
    {
        if (!ConvertParameter(value, type, &_value, GetValueType()))
            ThrowWrongSet(type, GetValueType());
    }

private:
    std::string _name;
    TValue _value{};
};

}
