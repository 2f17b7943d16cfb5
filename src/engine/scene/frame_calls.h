#pragma once

#include <vector>

namespace Lib::Engine
{

class SceneBehaviour;

// What the frame loop calls on behaviours that are on.
//
// - Starts go in the order of enabling; what a start switches on starts in the same pass.
// - Updates go by order number, then by order of enabling. What is enabled during a pass waits for the next.
// - A behaviour that overrides no frame callback costs nothing after its first frame.
class FrameCalls
{
public:
    // The behaviour was enabled just now.
    static void Add(SceneBehaviour& behaviour, int orderNumber);

    static void RunStarts();
    static void RunUpdates();
    static void RunLateUpdates();

    // System events reach all behaviours that are on.
    static void SendPaused(bool isPaused);
    static void SendFocus(bool hasFocus);
    static void SendQuitting();

private:
    struct Enabling;
    class CallList;

    static std::vector<Enabling> _awaitingStart;
    static CallList _updates;
    static CallList _lateUpdates;
};

}
