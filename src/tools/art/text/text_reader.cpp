#include "tools/art/text/text_reader.h"

#include "engine/assets/importer.h"

#include <algorithm>

namespace Lib::Art
{

// Texts that each use the next one twice would else take for ever.
static constexpr int mostUses = 1000;

void TextReader::Read(const std::string& path, const LineReader& read)
{
    auto* text = _source.Include(path);
    if (!text)
        return;
    _open.push_back(path);
    for (auto& line : Words::LinesOf(path, *text))
        try
        {
            read(line);
            line.ExpectEnd();
        }
        catch (const Mistake& mistake)
        {
            Report(line.Place(), mistake);
        }
    _open.pop_back();
}

void TextReader::Use(Words& line, std::initializer_list<std::string_view> endings, const LineReader& read)
{
    const auto address = line.TakeWord("an address");
    if (++_uses > mostUses)
        throw Mistake("at most " + std::to_string(mostUses) + " uses", "more");
    for (auto ending : endings)
    {
        const auto path = address + std::string(ending);
        if (std::ranges::count(_open, path) > 0)
            throw Mistake("a text that doesn't use this one", '"' + address + '"');
        if (_source.Include(path))
            return Read(path, read);
    }

    std::vector<std::string> known;
    for (auto& path : _source.Paths())
        for (auto ending : endings)
            if (path.ends_with(ending))
                known.push_back(path.substr(0, path.size() - ending.size()));
    throw Mistake::Unknown("the address of a text", address, known);
}

void TextReader::Report(const TextPlace& place, const Mistake& mistake)
{
    const auto fault = place.Fault(mistake.Message(), mistake.Found);
    if (_reported.insert(fault.Text()).second)
        _source.Report(fault);
}

}
