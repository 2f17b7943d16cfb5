#include "tools/config_import/saving/text_patch.h"

#include <algorithm>

namespace App::ConfigImport
{

using namespace Lib::Engine;

namespace
{

const JsonValue Nothing;

const JsonValue& MemberOf(const JsonValue& record, std::string_view name)
{
    auto* member = record.Find(name);
    return member ? *member : Nothing;
}

ObjectChange Below(const ObjectChange& change, std::string_view name)
{
    auto& after = MemberOf(change.After, name);
    auto* lean = change.Lean.Find(name);
    return {MemberOf(change.Before, name), after, lean ? *lean : after};
}

bool AreRecordsOfOneClass(const JsonValue& a, const JsonValue& b)
{
    return a.AsObject() && b.AsObject() && MemberOf(a, "$type") == MemberOf(b, "$type");
}

// in one line, as people write it
std::string LineOf(const JsonValue& value)
{
    std::string line;
    if (auto* members = value.AsObject())
    {
        for (auto& [name, member] : *members)
            line += (line.empty() ? " " : ", ") + LineOf(name) + ": " + LineOf(member);
        return "{" + line + (line.empty() ? "}" : " }");
    }
    if (auto* elements = value.AsArray())
    {
        for (auto& element : *elements)
            line += (line.empty() ? "" : ", ") + LineOf(element);
        return "[" + line + "]";
    }
    return WriteJson(value, JsonLayout::Compact);
}

// A list that is too long for a line gets one for each element.
std::string TextOf(const JsonValue& value, const std::string& indent)
{
    constexpr std::size_t LongestLine = 100;
    auto line = LineOf(value);
    if (!value.AsArray() || indent.size() + line.size() <= LongestLine)
        return line;

    std::string lines;
    for (auto& element : *value.AsArray())
        lines += (lines.empty() ? "\n  " : ",\n  ") + indent + TextOf(element, indent + "  ");
    return "[" + lines + "\n" + indent + "]";
}

// Where a value stands in a text.
struct Span
{
    std::size_t Start = 0; // of its name, if it has one
    std::size_t Begin = 0;
    std::size_t End = 0;
    std::string Name{};
    std::vector<Span> Parts{};
};

class Patcher
{
public:
    explicit Patcher(std::string text) : _text(std::move(text)) {}

    Span Scan(std::size_t at) const
    {
        Span span{.Start = SkipBlanks(at), .Begin = span.Start};
        const char first = _text[span.Begin];
        if (first != '{' && first != '[')
        {
            span.End = first == '"' ? EndOfText(span.Begin)
                                    : std::min(_text.find_first_of(",]} \t\r\n", span.Begin), _text.size());
            return span;
        }

        for (at = SkipBlanks(span.Begin + 1); _text[at] != '}' && _text[at] != ']';)
        {
            span.Parts.push_back(first == '{' ? ScanMember(at) : Scan(at));
            at = SkipBlanks(span.Parts.back().End);
            at = _text[at] == ',' ? SkipBlanks(at + 1) : at;
        }
        span.End = at + 1;
        return span;
    }

    void Patch(const Span& span, const ObjectChange& change)
    {
        auto *before = change.Before.AsArray(), *after = change.After.AsArray();
        if (change.Before == change.After)
            return;
        if (_text[span.Begin] == '{' && AreRecordsOfOneClass(change.Before, change.After))
            PatchRecord(span, change);
        else if (_text[span.Begin] == '[' && before && after && span.Parts.size() == before->size() &&
                 HasOnlyGrown(change))
            PatchList(span, change);
        else
            _edits.push_back({span.Begin, span.End, TextOf(change.Lean, IndentAt(span.Begin))});
    }

    void AddMember(const Span& record, const std::string& name, const JsonValue& value)
    {
        auto indent = IndentAt(record.Parts.empty() ? record.Begin : record.Parts.back().Start);
        Append(record, LineOf(name) + ": " + TextOf(value, indent));
    }

    std::string Result()
    {
        // from the end, so that places stay right; what is added at one place keeps its order
        std::multimap<std::size_t, Edit*, std::greater<>> byPlace;
        for (auto& edit : _edits | std::views::reverse)
            byPlace.emplace(edit.Begin, &edit);
        for (auto [begin, edit] : byPlace)
            _text.replace(begin, edit->End - begin, edit->Text);
        return std::move(_text);
    }

private:
    struct Edit
    {
        std::size_t Begin, End;
        std::string Text;
    };

    std::size_t SkipBlanks(std::size_t at) const { return _text.find_first_not_of(" \t\r\n", at); }

    std::size_t EndOfText(std::size_t at) const
    {
        while (_text[++at] != '"')
            at += _text[at] == '\\';
        return at + 1;
    }

    Span ScanMember(std::size_t at) const
    {
        auto nameEnd = EndOfText(at);
        auto member = Scan(SkipBlanks(nameEnd) + 1);
        member.Start = at;
        member.Name = *ParseJson(std::string_view(_text).substr(at, nameEnd - at)).AsText();
        return member;
    }

    std::string IndentAt(std::size_t at) const
    {
        auto line = _text.rfind('\n', at) + 1;
        return _text.substr(line, _text.find_first_not_of(' ', line) - line);
    }

    // The elements keep their places, or those that were there are as they were.
    static bool HasOnlyGrown(const ObjectChange& change)
    {
        auto &before = *change.Before.AsArray(), &after = *change.After.AsArray();
        return before.size() == after.size() || (!before.empty() && before.size() < after.size() &&
                                                 std::equal(before.begin(), before.end(), after.begin()));
    }

    void PatchList(const Span& span, const ObjectChange& change)
    {
        auto &before = *change.Before.AsArray(), &after = *change.After.AsArray(), &lean = *change.Lean.AsArray();
        for (std::size_t i = 0; i < after.size(); ++i)
            if (i < before.size())
                Patch(span.Parts[i], {before[i], after[i], lean[i]});
            else
                Append(span, TextOf(lean[i], IndentAt(span.Parts.back().Start)));
    }

    void PatchRecord(const Span& span, const ObjectChange& change)
    {
        // Entries of a map may go; the commas between those that stay are then written anew.
        for (auto& [name, value] : *change.Before.AsObject())
            if (!change.After.Find(name))
                return _edits.push_back({span.Begin, span.End, LineOf(change.Lean)});

        for (auto& [name, value] : *change.After.AsObject())
        {
            auto member = Below(change, name);
            if (auto written = std::ranges::find(span.Parts, name, &Span::Name); written != span.Parts.end())
                Patch(*written, member);
            else if (member.Before != member.After)
                AddMember(span, name, DifferenceOf(member));
        }
    }

    // On a line of its own where the last part has one.
    void Append(const Span& span, const std::string& text)
    {
        if (span.Parts.empty())
        {
            auto first = std::ranges::find(_edits, span.Begin + 1, &Edit::Begin);
            if (first == _edits.end())
                _edits.push_back({span.Begin + 1, span.End - 1, " " + text + " "});
            else
                first->Text.insert(first->Text.size() - 1, ", " + text);
            return;
        }

        auto& last = span.Parts.back();
        auto indent = IndentAt(last.Start);
        bool hasOwnLine = _text.rfind('\n', last.Start) + 1 + indent.size() == last.Start;
        _edits.push_back({last.End, last.End, (hasOwnLine ? ",\n" + indent : ", ") + text});
    }

    std::string _text;
    std::vector<Edit> _edits;
};

void AddChanges(std::vector<std::string>& lines, const std::string& path, const JsonValue& before,
                const JsonValue& after)
{
    if (before == after)
        return;

    if (AreRecordsOfOneClass(before, after))
    {
        auto prefix = path.empty() ? "" : path + ".";
        for (auto& [name, value] : *after.AsObject())
            AddChanges(lines, prefix + name, MemberOf(before, name), value);
        for (auto& [name, value] : *before.AsObject())
            if (!after.Find(name))
                AddChanges(lines, prefix + name, value, Nothing);
    }
    else if (before.AsArray() && after.AsArray() && before.AsArray()->size() <= after.AsArray()->size())
        for (std::size_t i = 0; auto& element : *after.AsArray())
        {
            auto& old = i < before.AsArray()->size() ? (*before.AsArray())[i] : Nothing;
            AddChanges(lines, path + "[" + std::to_string(i++) + "]", old, element);
        }
    else
        lines.push_back(path + " " + LineOf(before) + " -> " + LineOf(after));
}

}

std::string PatchText(std::string text, std::span<const std::string> path, const ObjectChange& change)
{
    Patcher patcher(std::move(text));
    auto root = patcher.Scan(0);

    const Span* span = &root;
    for (; !path.empty(); path = path.subspan(1))
    {
        auto part = std::ranges::find(span->Parts, path.front(), &Span::Name);
        if (part == span->Parts.end())
            break;
        span = &*part;
    }

    if (path.empty())
        patcher.Patch(*span, change);
    else // it comes from a file that this one uses
    {
        auto value = DifferenceOf(change);
        for (auto& name : path.subspan(1) | std::views::reverse)
            value = JsonValue::Object{{name, value}};
        patcher.AddMember(*span, path.front(), value);
    }
    return patcher.Result();
}

JsonValue DifferenceOf(const ObjectChange& change)
{
    if (!AreRecordsOfOneClass(change.Before, change.After))
        return change.Lean;

    JsonValue::Object members;
    for (auto& [name, value] : *change.After.AsObject())
        if (auto member = Below(change, name); member.Before != member.After)
            members.push_back({name, DifferenceOf(member)});
    return members;
}

std::vector<std::string> ListChanges(const JsonValue& before, const JsonValue& after)
{
    std::vector<std::string> lines;
    AddChanges(lines, "", before, after);
    return lines;
}

}
