#pragma once

#include "engine/assets/content_fault.h"

#include <string>
#include <string_view>

// The GLSL of a shader or painting with its includes in place. Marks in it tell where each line came from.

namespace Lib::Engine
{

class SourceFile;

// `#include "NAME"` looks beside the file, then in Shaders/. Each file comes in once, where it is first named. One that
// is missing is reported.
std::string TextWithIncludes(SourceFile& source);

// The fault at the source's line that a line of such a text, counted from 1, came from. Line 0 is the whole source.
ContentFault FaultInText(std::string_view text, int line, std::string expected, std::string found);

}
