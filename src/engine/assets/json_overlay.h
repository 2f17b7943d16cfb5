#pragma once

#include "engine/assets/json.h"

namespace Lib::Engine
{

// Lays what differs over a text. Records merge member by member; lists, plain values and records of another "$type"
// are replaced.
void Overlay(JsonValue& base, JsonValue changes);

}
