#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace Lib::Engine
{

struct JsonMember;

// A value of a JSON text. Objects keep the order and, so that readers can report them, also the
// repetitions of their members.
class JsonValue
{
public:
    using Array = std::vector<JsonValue>;
    using Object = std::vector<JsonMember>;

    JsonValue() = default; // null
    JsonValue(bool value);
    JsonValue(int value);
    JsonValue(std::int64_t value);
    JsonValue(std::uint64_t value);
    JsonValue(double value);
    JsonValue(float value); // the double with the same shortest text
    JsonValue(std::string value);
    JsonValue(std::string_view value);
    JsonValue(const char* value);
    JsonValue(Array value);
    JsonValue(Object value);

    bool IsNull() const { return std::holds_alternative<std::monostate>(_value); }

    // none for any other kind
    const bool* AsBool() const { return std::get_if<bool>(&_value); }
    const std::int64_t* AsInteger() const { return std::get_if<std::int64_t>(&_value); }
    const std::uint64_t* AsLargeInteger() const { return std::get_if<std::uint64_t>(&_value); } // above 2^63 - 1
    const double* AsFraction() const { return std::get_if<double>(&_value); } // written with a point or an exponent
    const std::string* AsText() const { return std::get_if<std::string>(&_value); }
    const Array* AsArray() const { return std::get_if<Array>(&_value); }
    const Object* AsObject() const { return std::get_if<Object>(&_value); }
    Array* AsArray() { return std::get_if<Array>(&_value); }
    Object* AsObject() { return std::get_if<Object>(&_value); }

    // the first member of that name; none when this is no object or has no such member
    const JsonValue* Find(std::string_view name) const;

    // as error entries show it: numbers and texts whole, up to a length, else "an object", "an array"
    std::string ShortText() const;

    bool operator==(const JsonValue& other) const;

private:
    std::variant<std::monostate, bool, std::int64_t, std::uint64_t, double, std::string, Array, Object> _value;
};

struct JsonMember
{
    std::string Name;
    JsonValue Value;

    bool operator==(const JsonMember&) const = default;
};

// A FormatError names line and column. Texts nested deeper than 200 levels are refused.
JsonValue ParseJson(std::string_view text);

enum class JsonLayout
{
    Compact,  // one line without blanks, for messages
    Readable, // for files: what fits stands in one line, the rest is indented
};

std::string WriteJson(const JsonValue& value, JsonLayout layout);

}
