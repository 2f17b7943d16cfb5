#include "engine/assets/content_fault.h"

namespace Lib::Engine
{

std::string ContentFault::Text() const
{
    return File + ": " + Path + (Path.empty() ? "" : ": ") + "expected " + Expected + ", found " + Found;
}

std::string FilePlace::Path() const
{
    if (!_up)
        return {};
    auto path = _up->Path();
    if (_index != NoIndex)
        return path + "[" + std::to_string(_index) + "]";
    // a colon ends the name of a used file, in which the path goes on
    if (!path.empty())
        path += path.ends_with(':') ? ' ' : '.';
    return path += _name;
}

}
