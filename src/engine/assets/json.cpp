#include "engine/assets/json.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/text.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

namespace Lib::Engine
{

namespace
{

constexpr std::size_t deepest = 200;

// Builds the value from the events of the parser.
class Builder
{
public:
    using number_integer_t = nlohmann::json::number_integer_t;
    using number_unsigned_t = nlohmann::json::number_unsigned_t;
    using number_float_t = nlohmann::json::number_float_t;
    using string_t = nlohmann::json::string_t;
    using binary_t = nlohmann::json::binary_t;

    explicit Builder(std::string_view text) : _text(text) {}

    bool null() { return Put({}); }
    bool boolean(bool value) { return Put(value); }
    bool number_integer(number_integer_t value) { return Put(std::int64_t{value}); }
    bool number_unsigned(number_unsigned_t value) { return Put(std::uint64_t{value}); }
    bool number_float(number_float_t value, const string_t&) { return Put(value); }
    bool string(string_t& value) { return Put(std::move(value)); }
    bool binary(binary_t&) { return false; }

    bool start_object(std::size_t) { return Open(JsonValue::Object()); }
    bool start_array(std::size_t) { return Open(JsonValue::Array()); }
    bool end_object() { return Close(); }
    bool end_array() { return Close(); }

    bool key(string_t& name)
    {
        _open.back()->AsObject()->push_back({std::move(name), {}});
        return true;
    }

    bool parse_error(std::size_t position, const std::string&, const nlohmann::json::exception& error)
    {
        // the parser's own text begins with a code and a position that differs from ours
        std::string_view reason = error.what();
        if (auto colon = reason.find(": "); colon != std::string_view::npos)
            reason.remove_prefix(colon + 2);
        Fail(position, reason);
    }

    JsonValue Result;

private:
    // The values on the way to the open one stay where they are: only the innermost list grows.
    JsonValue& Add(JsonValue value)
    {
        if (_open.empty())
            return Result = std::move(value);
        if (auto* members = _open.back()->AsObject())
            return members->back().Value = std::move(value);
        return _open.back()->AsArray()->emplace_back(std::move(value));
    }

    bool Put(JsonValue value)
    {
        Add(std::move(value));
        return true;
    }

    bool Open(JsonValue value)
    {
        if (_open.size() == deepest)
            throw FormatError(Format("No JSON: nested deeper than {0} levels.", deepest));
        _open.push_back(&Add(std::move(value)));
        return true;
    }

    bool Close()
    {
        _open.pop_back();
        return true;
    }

    [[noreturn]] void Fail(std::size_t position, std::string_view reason) const
    {
        auto before = _text.substr(0, std::min(position, _text.size()));
        auto line = 1 + std::ranges::count(before, '\n');
        auto start = before.rfind('\n');
        auto column = start == std::string_view::npos ? before.size() : before.size() - start - 1;
        throw FormatError(Format("No JSON in line {0}, column {1}: {2}", line, column, reason));
    }

    std::string_view _text;
    std::vector<JsonValue*> _open;
};

void WriteText(std::string& out, std::string_view text)
{
    out += '"';
    for (char c : text)
    {
        switch (c)
        {
        case '"':
            out += "\\\"";
            break;
        case '\\':
            out += "\\\\";
            break;
        case '\n':
            out += "\\n";
            break;
        case '\r':
            out += "\\r";
            break;
        case '\t':
            out += "\\t";
            break;
        default:
            if (static_cast<unsigned char>(c) >= 0x20)
                out += c;
            else
                for (char digit : {'\\', 'u', '0', '0', static_cast<char>('0' + (c >> 4)), "0123456789abcdef"[c & 15]})
                    out += digit;
        }
    }
    out += '"';
}

class Writer
{
public:
    explicit Writer(JsonLayout layout) : _layout(layout) {}

    void Write(const JsonValue& value, int depth, std::size_t column)
    {
        if (auto* flag = value.AsBool())
            Text += *flag ? "true" : "false";
        else if (auto* integer = value.AsInteger())
            Text += std::to_string(*integer);
        else if (auto* large = value.AsLargeInteger())
            Text += std::to_string(*large);
        else if (auto* fraction = value.AsFraction())
            WriteFraction(*fraction);
        else if (auto* text = value.AsText())
            WriteText(Text, *text);
        else if (auto* array = value.AsArray())
            WriteAll(*array, "[]", depth, column, [](const JsonValue& element) -> auto& { return element; });
        else if (auto* object = value.AsObject())
            WriteAll(*object, "{}", depth, column, [](const JsonMember& member) -> auto& { return member.Value; });
        else
            Text += "null";
    }

    std::string Text;

private:
    static constexpr std::size_t LineLength = 120;

    void WriteFraction(double fraction)
    {
        if (!std::isfinite(fraction))
            Text += "null"; // JSON has no others
        else if (fraction == 0 && std::signbit(fraction))
            Text += "-0.0"; // as a whole number it would lose its sign
        else
            Text += ToText(fraction);
    }

    void Name(const JsonValue&) {}
    void Name(const JsonMember& member)
    {
        WriteText(Text, member.Name);
        Text += _layout == JsonLayout::Compact ? ":" : ": ";
    }

    // On one line when it fits there, else one element per line.
    template <class List, class ValueOf>
    void WriteAll(const List& list, const char* brackets, int depth, std::size_t column, ValueOf valueOf)
    {
        const auto start = Text.size();
        const bool isFlat = _layout == JsonLayout::Compact || _flat;
        if (!isFlat)
        {
            _flat = true;
            WriteElements(list, brackets, depth, column, valueOf, nullptr);
            _flat = false;
            if (column + Text.size() - start <= LineLength)
                return;
            Text.resize(start);
        }
        const auto indent = "\n" + std::string(static_cast<std::size_t>(depth + 1) * 2, ' ');
        WriteElements(list, brackets, depth, column, valueOf, isFlat ? nullptr : &indent);
    }

    template <class List, class ValueOf>
    void WriteElements(const List& list, const char* brackets, int depth, std::size_t column, ValueOf valueOf,
                       const std::string* indent)
    {
        const bool isObject = brackets[0] == '{';
        const bool hasBlanks = _layout == JsonLayout::Readable && !indent && isObject && !list.empty();
        Text += brackets[0];
        if (hasBlanks)
            Text += ' ';
        for (std::size_t i = 0; i < list.size(); ++i)
        {
            if (i > 0)
                Text += _layout == JsonLayout::Compact || indent ? "," : ", ";
            if (indent)
                Text += *indent;
            const auto start = Text.size();
            Name(list[i]);
            Write(valueOf(list[i]), depth + 1, indent ? indent->size() + Text.size() - start : column);
        }
        if (hasBlanks)
            Text += ' ';
        if (indent)
            Text.append(*indent, 0, indent->size() - 2);
        Text += brackets[1];
    }

    JsonLayout _layout;
    bool _flat = false; // inside of something that is tried on one line
};

}

JsonValue::JsonValue(bool value) : _value(value) {}
JsonValue::JsonValue(int value) : _value(std::int64_t{value}) {}
JsonValue::JsonValue(std::int64_t value) : _value(value) {}
JsonValue::JsonValue(double value) : _value(value) {}
JsonValue::JsonValue(std::string value) : _value(std::move(value)) {}
JsonValue::JsonValue(std::string_view value) : _value(std::string(value)) {}
JsonValue::JsonValue(const char* value) : _value(std::string(value)) {}
JsonValue::JsonValue(Array value) : _value(std::move(value)) {}
JsonValue::JsonValue(Object value) : _value(std::move(value)) {}

JsonValue::JsonValue(std::uint64_t value)
{
    if (value > std::numeric_limits<std::int64_t>::max())
        _value = value;
    else
        _value = static_cast<std::int64_t>(value);
}

JsonValue::JsonValue(float value) : _value(ParseFloat<double>(ToText(value))) {}

const JsonValue* JsonValue::Find(std::string_view name) const
{
    if (auto* members = AsObject())
        for (auto& member : *members)
            if (member.Name == name)
                return &member.Value;
    return nullptr;
}

std::string JsonValue::ShortText() const
{
    constexpr std::size_t longest = 60;
    if (AsArray())
        return "an array";
    if (AsObject())
        return "an object";
    auto text = WriteJson(*this, JsonLayout::Compact);
    if (text.size() <= longest)
        return text;
    // not inside a character
    auto end = longest;
    while ((text[end] & 0xC0) == 0x80)
        --end;
    return text.substr(0, end) + "...\"";
}

bool JsonValue::operator==(const JsonValue& other) const { return _value == other._value; }

JsonValue ParseJson(std::string_view text)
{
    Builder builder(text);
    nlohmann::json::sax_parse(text, &builder);
    return std::move(builder.Result);
}

std::string WriteJson(const JsonValue& value, JsonLayout layout)
{
    Writer writer(layout);
    writer.Write(value, 0, 0);
    if (layout == JsonLayout::Readable)
        writer.Text += '\n';
    return std::move(writer.Text);
}

}
