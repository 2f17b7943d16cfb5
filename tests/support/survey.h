#pragma once

#include "tests/support/picture_checks.h"

#include <functional>

namespace Lib::Engine
{

struct Survey
{
    PngPicture Sheet;              // a row for each language, at half size, with the findings framed
    std::vector<Finding> Findings; // their reasons end with format and language
};

// Checks and draws what is on the screen at 4:3, 16:9 and 21:9, in all languages, and then goes back to the size and
// language that it found. A notch stays as deep as it is. `runFrame` runs one frame of the program.
Survey TakeSurvey(const std::function<void()>& runFrame);

}
