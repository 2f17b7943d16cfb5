#pragma once

#include "tools/art/text/words.h"

#include <functional>
#include <initializer_list>
#include <set>

namespace Lib::Engine
{
class SourceFile;
}

namespace Lib::Art
{

// Hands out the lines of a source and of the texts that it uses. A Mistake in a line is a fault with its file and
// number, and reading goes on. Each fault is reported once, however often its line is read.
class TextReader
{
public:
    using LineReader = std::function<void(Words& line)>;

    explicit TextReader(Engine::SourceFile& source) : _source(source) {}

    Engine::SourceFile& Source() const { return _source; }

    // A file that isn't there has no lines.
    void Read(const std::string& path, const LineReader& read);

    // The same for the address that comes next in a line, with the first of these endings that is there.
    void Use(Words& line, std::initializer_list<std::string_view> endings, const LineReader& read);

    // how many texts are being read, one inside the other
    int Depth() const { return int(_open.size()); }

    void Report(const TextPlace& place, const Mistake& mistake);

private:
    Engine::SourceFile& _source;
    std::vector<std::string> _open;
    std::set<std::string> _reported;
    int _uses = 0;
};

}
