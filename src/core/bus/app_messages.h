/*
 * Plain messages for pausing, resuming, closing and a returned connection, where a closed
 * application also counts as stopped.
 */
#pragma once

#include <cstdint>

// What the application tells everybody about the device.

namespace App
{

struct AppClosedStatusMessage
{
    enum class State : std::int32_t
    {
        Closed = 10,
        Paused = 20,
        UnPaused = 30,
    };

    State ApplicationState;

    explicit AppClosedStatusMessage(State state) : ApplicationState(state) {}
    // A bool can only tell pausing from resuming; closing needs the constructor that takes a
    // State.
    explicit AppClosedStatusMessage(bool isPaused) : ApplicationState(isPaused ? State::Paused : State::UnPaused) {}

    bool IsApplicationStopped() const { return ApplicationState != State::UnPaused; }
    bool IsApplicationClosed() const { return ApplicationState == State::Closed; }
};

struct InternetBackFromUnreachableMessage
{};

}
