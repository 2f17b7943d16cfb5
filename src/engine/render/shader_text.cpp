#include "engine/render/shader_text.h"

#include "engine/assets/importer.h"
#include "engine/base/format.h"
#include "engine/base/text.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// "//@ LINE FILE" stands before that line. A comment, because drivers differ in what they make of #line.
constexpr std::string_view Mark = "//@ ";
constexpr std::string_view IncludeWord = "#include";

class Includer
{
public:
    explicit Includer(SourceFile& source) : _source(source) {}

    void Add(const std::string& path, std::string_view text)
    {
        _included.push_back(path);
        AddMark(path, 1);
        for (int number = 1; auto line : Split(WithoutByteOrderMark(text), '\n'))
        {
            if (auto trimmed = Trim(line); trimmed.starts_with(IncludeWord))
            {
                Include(Trim(trimmed.substr(IncludeWord.size())), path, number);
                AddMark(path, number + 1);
            }
            else
                Text.append(line).push_back('\n');
            ++number;
        }
    }

    std::string Text;

private:
    void AddMark(const std::string& path, int line) { Text += Format("{0}{1} {2}\n", Mark, line, path); }

    void Include(std::string_view quoted, const std::string& from, int line)
    {
        const auto parts = Split(quoted, '"');
        const std::string name(parts.size() == 3 ? parts[1] : "");
        for (auto& path : {from.substr(0, from.rfind('/') + 1) + name, "Shaders/" + name})
        {
            if (std::ranges::find(_included, path) != _included.end())
                return;
            if (auto* text = _source.Include(path))
                return Add(path, *text);
        }
        _source.Report(from, line, "a file beside this one or in Shaders", std::string(quoted));
    }

    SourceFile& _source;
    std::vector<std::string> _included;
};

}

std::string TextWithIncludes(SourceFile& source)
{
    Includer includer(source);
    includer.Add(source.Path(), source.Bytes());
    return std::move(includer.Text);
}

ContentFault FaultInText(std::string_view text, int line, std::string expected, std::string found)
{
    std::string_view file;
    int offset = 0;
    for (int number = 1; auto content : Split(text, '\n'))
    {
        if (content.starts_with(Mark))
        {
            content.remove_prefix(Mark.size());
            const auto blank = content.find(' ');
            offset = TryParseInt<int>(content.substr(0, blank)).value_or(1) - (number + 1);
            file = content.substr(blank + 1);
        }
        if (++number > line)
            break;
    }
    return FaultAtLine(std::string(file), line > 0 ? line + offset : 0, std::move(expected), std::move(found));
}

}
