#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>

namespace Lib::Engine
{

// A mistake in a content file: "Shrines/Old.asset: Offerings[0].Amount: expected 32-bit integer, found "ten"".
struct ContentFault
{
    std::string File;
    std::string Path; // in the file
    std::string Expected;
    std::string Found;

    std::string Text() const;
};

using FaultReceiver = std::function<void(const ContentFault&)>;

// Where a reader is in a file. Each level lives on the stack of the function that reads it; the path
// becomes a text only when there is a fault to report.
class FilePlace
{
public:
    explicit FilePlace(std::string_view file) : _name(file) {}
    FilePlace(const FilePlace& up, std::string_view member) : _up(&up), _name(member) {}
    FilePlace(const FilePlace& up, std::size_t index) : _up(&up), _index(index) {}

    std::string_view File() const { return _up ? _up->File() : _name; }
    std::string Path() const;

private:
    static constexpr std::size_t NoIndex = -1;

    const FilePlace* _up = nullptr;
    std::string_view _name;
    std::size_t _index = NoIndex;
};

}
