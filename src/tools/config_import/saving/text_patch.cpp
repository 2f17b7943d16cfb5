/*
 * Changes values in a JSON text while the rest keeps its layout, and lists the differences between
 * two values. Patcher scans the text into a tree of Spans, then walks that tree together with the
 * values before and after, noting an edit wherever they differ. Result applies the edits at the
 * end; until then _text stays as it was, so the places in the Spans hold. What can't be changed
 * piece by piece is replaced whole. DifferenceOf and ListChanges work on the values alone.
 */
#include "tools/config_import/saving/text_patch.h"

#include <algorithm>

namespace App::ConfigImport
{

using namespace Lib::Engine;

namespace
{

// Stands for a member or element that isn't there, so that values which come or go are compared
// like others. MemberOf returns references to it.
const JsonValue Nothing;

const JsonValue& MemberOf(const JsonValue& record, std::string_view name)
{
    auto* member = record.Find(name);
    return member ? *member : Nothing;
}

ObjectChange Below(const ObjectChange& change, std::string_view name)
{
    auto& after = MemberOf(change.After, name);
    // Lean lacks members at their default. One that was changed to its default must still be
    // written, or the old value would stay: from 3 to a default of 0, this gives After's 0.
    auto* lean = change.Lean.Find(name);
    return {MemberOf(change.Before, name), after, lean ? *lean : after};
}

bool IsNumber(const JsonValue& value) { return value.AsInteger() || value.AsFraction(); }

// They differ at most in numbers.
bool AreAlike(const JsonValue& a, const JsonValue& b)
{
    // Lets PatchList know an element again whose numbers were changed as well: {"id": "a",
    // "power": 5} is like the one with power 7. Only direct members may differ so; anything deeper
    // must be equal.
    auto *first = a.AsObject(), *second = b.AsObject();
    if (!first || !second)
        return a == b;
    return std::ranges::equal(*first, *second, [](auto& one, auto& other) {
        return one.Name == other.Name && (one.Value == other.Value || (IsNumber(one.Value) && IsNumber(other.Value)));
    });
}

bool AreRecordsOfOneClass(const JsonValue& a, const JsonValue& b)
{
    // Two records without $type count as one class, as both give Nothing.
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
    // The name before the value isn't counted: with an indent of 4, a list of 96 characters stays
    // in one line and one of 97 is broken. A record is never broken, nor are the lists inside it.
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

    // Finds a value's span and, for records and lists, those of the parts. In "{ "a": 5 }" the
    // whole goes from 0 to 10, and the member has Start 2, Begin 7 and End 8. The text must be
    // well-formed JSON: a missing bracket or quote isn't looked out for.
    Span Scan(std::size_t at) const
    {
        Span span{.Start = SkipBlanks(at), .Begin = span.Start};
        const char first = _text[span.Begin];
        if (first != '{' && first != '[')
        {
            // A number or word at the very end of the text has no delimiter behind it, hence the
            // size.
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
        if (change.Before == change.After)
            return;
        if (_text[span.Begin] == '{' && AreRecordsOfOneClass(change.Before, change.After))
            PatchRecord(span, change);
        else if (_text[span.Begin] != '[' || !PatchList(span, change))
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
        // With A and B added at one place, B goes in first and then A before it, which gives AB.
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
        // A backslash takes the next character with it, so an escaped quote doesn't end the text.
        while (_text[++at] != '"')
            at += _text[at] == '\\';
        return at + 1;
    }

    Span ScanMember(std::size_t at) const
    {
        auto nameEnd = EndOfText(at);
        auto member = Scan(SkipBlanks(nameEnd) + 1);
        // Start moves back to the name, by which Append judges whether the member has a line of
        // its own.
        member.Start = at;
        member.Name = *ParseJson(std::string_view(_text).substr(at, nameEnd - at)).AsText();
        return member;
    }

    std::string IndentAt(std::size_t at) const
    {
        // On the first line rfind gives npos, and npos + 1 is 0.
        auto line = _text.rfind('\n', at) + 1;
        return _text.substr(line, _text.find_first_not_of(' ', line) - line);
    }

    // Keeps the elements that stay. False when more than one run of them has come or gone.
    bool PatchList(const Span& span, const ObjectChange& change)
    {
        auto *before = change.Before.AsArray(), *after = change.After.AsArray();
        // Spans and elements are matched by index, which needs as many in the text as in the
        // value.
        if (!before || !after || span.Parts.size() != before->size())
            return false;

        const auto kept = std::min(before->size(), after->size());
        std::size_t first = 0, last = 0; // so many of them stand before and behind the run
        // Lists of equal length are paired by index without a look at the elements. Otherwise the
        // run lies between those alike in front and behind: from [a, b, c] to [a, x, b, c], first
        // is 1, last is 2, and x is the run. Where the two don't add up to kept, the list is
        // rewritten whole.
        while (first < kept && (before->size() == after->size() || AreAlike((*before)[first], (*after)[first])))
            ++first;
        while (first + last < kept && AreAlike(*(before->end() - 1 - last), *(after->end() - 1 - last)))
            ++last;
        if (kept == 0 || first + last < kept)
            return false;

        auto& lean = *change.Lean.AsArray();
        if (before->size() > kept)
            Remove(span, first, before->size() - kept);
        // Noted before the patches below: when the element behind a new one is itself replaced,
        // both edits begin at the same place, and Result keeps the one noted first in front.
        for (auto i = first; i < after->size() - last; ++i)
            Insert(span, first, lean[i]);
        for (std::size_t i = 0; i < kept; ++i)
        {
            // In that example i = 1 is b: old is 3 - 3 + 1 = 1, and now is 4 - 3 + 1 = 2.
            const auto old = i < first ? i : before->size() - kept + i, now = i < first ? i : after->size() - kept + i;
            Patch(span.Parts[old], {(*before)[old], (*after)[now], lean[now]});
        }
        return true;
    }

    void Remove(const Span& list, std::size_t at, std::size_t count)
    {
        const auto end = at + count;
        // One comma has to go with the run. In "[1, 2, 3]", removing 2 cuts up to the start of 3,
        // and removing 3 cuts from the end of 2. A run at the end has an element before it, since
        // PatchList gives up when none is kept.
        if (end < list.Parts.size())
            _edits.push_back({list.Parts[at].Start, list.Parts[end].Start, ""});
        else
            _edits.push_back({list.Parts[at - 1].End, list.Parts.back().End, ""});
    }

    void Insert(const Span& list, std::size_t at, const JsonValue& element)
    {
        const auto text = TextOf(element, IndentAt(list.Parts.back().Start));
        if (at == list.Parts.size())
            return Append(list, text);
        const auto place = list.Parts[at].Start;
        _edits.push_back({place, place, text + (HasOwnLine(place) ? ",\n" + IndentAt(place) : ", ")});
    }

    void PatchRecord(const Span& span, const ObjectChange& change)
    {
        // Entries of a map may go; the commas between those that stay are then written anew.
        for (auto& [name, value] : *change.Before.AsObject())
            if (!change.After.Find(name))
                return _edits.push_back({span.Begin, span.End, LineOf(change.Lean)});

        for (auto& [name, value] : *change.After.AsObject())
        {
            // A member that the text lacks is added only if it has changed, and then with just the
            // parts that differ; otherwise each default would end up in the file.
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
            // A second member for the same empty record joins the first one's edit, before its
            // closing blank: "{}" becomes "{ "a": 1, "b": 2 }".
            auto first = std::ranges::find(_edits, span.Begin + 1, &Edit::Begin);
            if (first == _edits.end())
                _edits.push_back({span.Begin + 1, span.End - 1, " " + text + " "});
            else
                first->Text.insert(first->Text.size() - 1, ", " + text);
            return;
        }

        auto& last = span.Parts.back();
        _edits.push_back({last.End, last.End, (HasOwnLine(last.Start) ? ",\n" + IndentAt(last.Start) : ", ") + text});
    }

    bool HasOwnLine(std::size_t at) const { return _text.rfind('\n', at) + 1 + IndentAt(at).size() == at; }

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
            // Compared by index, counted from 0: [1, 2] to [9, 1, 2] gives three lines. A list
            // that has become shorter is told in one line instead.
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
        // If the path is $nested, Gun and the text has neither, the difference is wrapped in a
        // record under Gun, and $nested is added with that. If $nested is there, only Gun is added
        // to it.
        auto value = DifferenceOf(change);
        for (auto& name : path.subspan(1) | std::views::reverse)
            value = JsonValue::Object{{name, value}};
        patcher.AddMember(*span, path.front(), value);
    }
    return patcher.Result();
}

JsonValue DifferenceOf(const ObjectChange& change)
{
    // A plain value, a list or a record of another class is given whole, as only records of one
    // class are compared by member.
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
