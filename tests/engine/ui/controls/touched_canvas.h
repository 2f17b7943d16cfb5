#pragma once

#include "engine/input/input.h"
#include "engine/ui/controls/pointers.h"
#include "tests/engine/ui/canvas/one_canvas.h"

namespace Lib::Engine
{

// A canvas that fingers work on. Places are pixels from the middle of the screen.
class TouchedCanvasTest : public OneCanvasTest
{
protected:
    TouchedCanvasTest() { Pointers::Start(); }

    static void Queue(InputKind kind, Vector2 place, int finger = 0)
    {
        Input::Queue({.Kind = kind, .Finger = finger, .Position = place + Vector2(960, 540)});
    }

    static void RunFrames(int count)
    {
        for (int frame = 0; frame < count; ++frame)
            RunFrame(1 / 60.0);
    }

    // Each takes a frame.
    static void Press(Vector2 place, int finger = 0) { Act(InputKind::TouchBegan, place, finger); }
    static void Move(Vector2 place, int finger = 0) { Act(InputKind::TouchMoved, place, finger); }
    static void Release(Vector2 place, int finger = 0) { Act(InputKind::TouchEnded, place, finger); }

    static void Act(InputKind kind, Vector2 place = {0, 0}, int finger = 0)
    {
        Queue(kind, place, finger);
        RunFrames(1);
    }

    // Shorter than a frame. The input keeps its release for the next one.
    static void Tap(Vector2 place = {0, 0})
    {
        Queue(InputKind::TouchBegan, place);
        Queue(InputKind::TouchEnded, place);
        RunFrames(2);
    }
};

}
