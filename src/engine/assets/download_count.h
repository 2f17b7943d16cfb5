#pragma once

#include <cstdint>
#include <utility>

namespace Lib::Engine
{

// Lives while a load adds up the downloads of its parts. Many parts wait for the same pack, whose bytes count once.
class DownloadCount
{
public:
    DownloadCount() { _number += _depth++ == 0; }
    ~DownloadCount() { --_depth; }
    DownloadCount(const DownloadCount&) = delete;
    DownloadCount& operator=(const DownloadCount&) = delete;

    // `mark` is the part's own, and begins as 0
    bool MeetsFirstTime(std::uint64_t& mark) const { return std::exchange(mark, _number) != _number; }

private:
    static inline std::uint64_t _number = 0; // of the outermost one
    static inline int _depth = 0;
};

}
