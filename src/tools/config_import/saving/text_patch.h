#pragma once

#include "engine/assets/json.h"

#include <span>

// Carries the changes of an object into the text that a person has written for it. All else stays letter by letter.
namespace App::ConfigImport
{

using Lib::Engine::JsonValue;

// An object as it writes itself: before and after with all members, and after without those at their defaults.
struct ObjectChange
{
    const JsonValue& Before;
    const JsonValue& After;
    const JsonValue& Lean;
};

// The object stands at that path of the text, which is valid JSON. What the text doesn't spell out is added.
std::string PatchText(std::string text, std::span<const std::string> path, const ObjectChange& change);

// What must be laid over the object as it was.
JsonValue DifferenceOf(const ObjectChange& change);

// "_levels[2].AttackModifier.Absolute 69 -> 71", for each value that differs
std::vector<std::string> ListChanges(const JsonValue& before, const JsonValue& after);

}
