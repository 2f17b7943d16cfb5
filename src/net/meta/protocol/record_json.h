#pragma once

// The one JSON reader and the one writer of all that is exchanged with the meta server and the statistics endpoint.
// Both work from type tables; dates are RFC 3339 texts, members of enumerations their text or else their name.
//
// Unlike the reader of authored files, this one is silent about what it doesn't know, since servers are newer than
// their clients, and gives up at the first value that is wrong:
// - Unknown members are skipped, null leaves the default, maps keep the document's order.
// - A number or boolean where a text is declared reads as its text.
// - A profile that is no object is dropped, and the rest is read.
// - Any other wrong kind, and a number that does not fit, is a SerializationError.

#include "engine/assets/json.h"
#include "engine/base/error.h"
#include "engine/describe/type_table.h"

#include <string>
#include <string_view>

namespace Api::Protocol::Message::JsonSerializers
{

enum class JsonErrorCode
{
    InvalidJson,
    UnexpectedToken,
    NumberOutOfRange,
    InvalidText,
};
void Describe(Lib::Engine::EnumBuilder<JsonErrorCode>& values);

// Its message never quotes what may be a token.
class SerializationError : public Lib::Engine::FormatError
{
public:
    SerializationError(JsonErrorCode code, std::string message, std::exception_ptr inner = nullptr)
        : FormatError(std::move(message), std::move(inner)),
          _code(code)
    {}

    JsonErrorCode Code() const { return _code; }

private:
    JsonErrorCode _code;
};

// The JSON of a body or frame; else a SerializationError.
Lib::Engine::JsonValue ParseMessage(std::string_view text);

void ReadValue(void* value, const Lib::Engine::TypeInfo& type, const Lib::Engine::JsonValue& json);

template <class T>
T ReadRecord(const Lib::Engine::JsonValue& json)
{
    T record{};
    ReadValue(&record, *Lib::Engine::TypePointer<T>, json);
    return record;
}

enum class JsonDialect
{
    Api,
    // Booleans are 1 and 0, and a list is one text with commas between its elements. It is never read back.
    Telemetry,
};

// An absent value, NaN and infinity are null.
Lib::Engine::JsonValue WriteValue(const void* value, const Lib::Engine::TypeInfo& type, JsonDialect dialect);

// with the members of its own class, however it is referred to
template <class T>
Lib::Engine::JsonValue WriteRecord(const T& record, JsonDialect dialect = JsonDialect::Api)
{
    if constexpr (std::is_polymorphic_v<T>)
        return WriteValue(dynamic_cast<const void*>(&record), *Lib::Engine::TypeOf(record).Type, dialect);
    else
        return WriteValue(&record, *Lib::Engine::TypePointer<T>, dialect);
}

// in one line
template <class T>
std::string TextOfRecord(const T& record)
{
    return WriteJson(WriteRecord(record), Lib::Engine::JsonLayout::Compact);
}

}
