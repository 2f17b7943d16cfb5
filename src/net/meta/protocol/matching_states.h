/*
 * Holds the enums for registration, for an account's matching state and for its place in the
 * queue, each with a Describe that supplies the texts.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Matching::Model
{

enum class RegisterStatus : std::int32_t
{
    Unknown = 0,
    InProgress = 1,
    Completed = 2,
};
void Describe(Lib::Engine::EnumBuilder<RegisterStatus>& values);

// Where an account stands between two battles.
enum class MetaMatchingState : std::int32_t
{
    Ready = 1,
    InQueue = 2,
    InBattle = 3,
    Completed = 4,
};
void Describe(Lib::Engine::EnumBuilder<MetaMatchingState>& values);

// Starts at 1, so a value-initialised field holds 0, which is none of these states.
enum class MetaMatchingQueueState : std::int32_t
{
    NotInQueue = 1,
    InQueue = 2,
    Matched = 3,
};
void Describe(Lib::Engine::EnumBuilder<MetaMatchingQueueState>& values);

}
