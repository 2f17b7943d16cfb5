/*
 * Keeps line sizes, their sum and a cache of starts that is filled on demand. The cache covers a
 * run of lines from the first, and each change cuts it where starts may no longer hold.
 */
#include "engine/ui/lists/list_lines.h"

#include <algorithm>
#include <numeric>

namespace Lib::Engine
{

void ListLines::Reset(int count, float size, float spacing)
{
    *this = {};
    _spacing = spacing;
    Insert(0, count, size);
}

void ListLines::Insert(int line, int count, float size)
{
    _sizes.insert(_sizes.begin() + line, count, size);
    // Makes room here, so that StartOf need not allocate for the lines' starts.
    _starts.reserve(_sizes.capacity());
    _sum += static_cast<double>(count) * size;
    ForgetFrom(line);
}

void ListLines::Remove(int line, int count)
{
    const auto first = _sizes.begin() + line;
    _sum -= std::accumulate(first, first + count, 0.0);
    _sizes.erase(first, first + count);
    ForgetFrom(line);
}

void ListLines::SetSize(int line, float size)
{
    _sum += static_cast<double>(size) - _sizes[line];
    _sizes[line] = size;
    // The line's own start depends only on the lines before it.
    ForgetFrom(line + 1);
}

double ListLines::StartOf(int line) const
{
    while (std::ssize(_starts) <= line)
        _starts.push_back(_starts.empty() ? 0 : _starts.back() + _sizes[_starts.size() - 1] + _spacing);
    return _starts[line];
}

int ListLines::FirstEndingBehind(double place) const
{
    // from the last line that is known to begin before it
    auto line = std::max(static_cast<int>(std::ranges::lower_bound(_starts, place) - _starts.begin()) - 1, 0);
    while (line < Count() && EndOf(line) <= place)
        ++line;
    return line;
}

void ListLines::ForgetFrom(int line)
{
    if (line < std::ssize(_starts))
        _starts.resize(line);
}

}
