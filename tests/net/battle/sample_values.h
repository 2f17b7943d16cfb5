#pragma once

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/values.h"

#include <cstring>
#include <string>

// Fills described records for tests: all members differ from their defaults, and numbers and texts from each
// other, so a member that gets lost or changes places shows. Equal records get equal values.
class SampleValues
{
public:
    template <class TRecord>
    static TRecord Of()
    {
        TRecord record{};
        SampleValues().Fill(&record, *Lib::Engine::TypePointer<TRecord>);
        return record;
    }

    void Fill(void* value, const Lib::Engine::TypeInfo& type)
    {
        using enum Lib::Engine::TypeKind;
        switch (type.Kind)
        {
        case Bool:
            return Store(value, 1, 1);
        case Integer:
            return Store(value, ++_last, type.Size);
        case Enum:
            return Store(value, type.Enum->Values[static_cast<std::size_t>(++_last) % type.Enum->Values.size()].Number,
                         type.Size);
        case Float:
        {
            const auto number = static_cast<float>(++_last) + 0.5f;
            if (type.Size != sizeof number)
                break;
            std::memcpy(value, &number, sizeof number);
            return;
        }
        case String:
            *static_cast<std::string*>(value) = Lib::Engine::Format("text {0}", ++_last);
            return;
        case Value:
            return FillText(value, type);
        case Class:
            for (const Lib::Engine::PlacedField& field : type.Class->Order)
                Fill(static_cast<char*>(value) + field.Offset, *field.Row->Type);
            return;
        case List:
        case Optional:
        case Wrapper:
            return FillList(value, type);
        case Map:
            return FillMap(value, type);
        case Owned:
        case Shared:
        {
            const Lib::Engine::WholeObject object{Create(*type.Element->Class), type.Element->Class};
            Fill(object.Object, *type.Element);
            Point(value, type, object);
            return;
        }
        default:
            break;
        }
        throw Lib::Engine::NotSupportedError("There are no sample values of this type.");
    }

private:
    static void Store(void* value, std::int64_t number, std::size_t size) { std::memcpy(value, &number, size); }

    // an asset's number or a GUID
    void FillText(void* value, const Lib::Engine::TypeInfo& type)
    {
        if (!type.Text->Read(value, "1"))
            type.Text->Read(value, Lib::Engine::Format("00000000-0000-0000-0000-00000000{0:D3}0", ++_last));
    }

    void FillList(void* list, const Lib::Engine::TypeInfo& type)
    {
        if (type.List->Resize)
            type.List->Resize(list, type.Kind == Lib::Engine::TypeKind::Optional ? 1 : 2);
        std::size_t count = 0;
        auto* elements = static_cast<char*>(type.List->Elements(list, count));
        for (std::size_t i = 0; i < count; ++i)
            Fill(elements + i * type.Element->Size, *type.Element);
    }

    // Keys may have few values, as an asset's number has here.
    void FillMap(void* map, const Lib::Engine::TypeInfo& type)
    {
        for (int entry = 0; entry < 2; ++entry)
        {
            Lib::Engine::Value key(*type.Key);
            Fill(key.Data(), *type.Key);
            if (void* value = type.Map->Add(map, key.Data()))
                Fill(value, *type.Element);
        }
    }

    std::int64_t _last = 0;
};
