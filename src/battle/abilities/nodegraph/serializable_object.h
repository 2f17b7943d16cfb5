#pragma once

#include "engine/describe/forward.h"
#include "engine/describe/values.h"

#include <string>
#include <utility>

namespace Lib::Engine
{

class IReferenceReader;
class IReferenceWriter;

}

namespace Lib::NodeGraph
{

// A named value of any type that files keep as texts. Values that name assets need the references of whoever reads or
// writes the file.
struct SerializableObject
{
    std::string SerializedName;
    std::string SerializedType;
    std::string SerializedValue;
    Engine::Value Value;

    SerializableObject() = default;
    SerializableObject(Engine::Value value, std::string name);

    // Fills the texts; without a value they stay.
    void OnBeforeSerialize(Engine::IReferenceWriter* references = nullptr);

    // Makes the value from the texts. What cannot be read is logged and leaves the type's default.
    void OnAfterDeserialize(Engine::IReferenceReader* references = nullptr);

    static void Describe(Engine::TypeBuilder<SerializableObject>& type);
};

}
