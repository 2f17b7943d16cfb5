#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Profile::Model
{

// The tutorials of the menus. Accounts keep these numbers.
enum class TutorialScript : std::int32_t
{
    None = 0,
    Items = 1,
    League = 2,
    Battle = 3,
    Finish = 4,
};
void Describe(Lib::Engine::EnumBuilder<TutorialScript>& values);

}
