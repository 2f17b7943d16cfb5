#pragma once

#include "engine/base/function_ref.h"
#include "tests/programs/player/client.h"
#include "tests/programs/player/hand.h"
#include "tests/programs/player/programs.h"
#include "tests/programs/player/walk.h"
#include "tests/programs/player/walk_time.h"

#include <functional>

namespace Walks
{

// Why something is not so yet; empty when it is.
using Obstacle = std::string;

// Plays one walk. Frames run only while a step waits, and after each of them any error that wasn't expected fails it.
class Player
{
public:
    Player(Walks::Setting setting, Walk walk);

    // Tells what went wrong, and answers the exit code.
    int Play();

    Walks::Setting Setting;
    WalkTime Time;
    Walks::Programs Programs{Setting};
    Walks::Client Client{*this};
    Walks::Hand Hand{*this};

    void RunFrame();

    // Told after each frame how long it was, until it answers that it has heard enough.
    std::function<bool(double seconds)> AfterFrame;

    // Seconds of the client's last frame, without those in which the walk chose its next move.
    double FrameWork = 0;
    double FrameOnIdleCores = 0; // what they would be if nobody else used the machine

    // The few frames after which all have heard of a change and have shown it.
    void Settle();

    void Wait(double seconds);

    // Asks before each frame, and fails with the last obstacle when the time is up. On a busy machine that takes
    // longer.
    void WaitUntil(double seconds, Lib::Engine::FunctionRef<Obstacle()> ask);

    // A restart repeats the step that runs now.
    void NoteOpening() { Setting.OpeningStep = _step; }

    // the step that first started the client, as if the walk said it once more
    void RepeatOpening() { _walk.Steps.at(Setting.OpeningStep).Run(*this); }

    bool IsTrying = false; // what fails is no failure, and a wait isn't patient

    // A restart comes back to the step that runs now.
    void RepeatStep() { Setting.NextStep = _step; }

    enum class Farewell
    {
        Quit,
        None // as when the system kills it
    };
    [[noreturn]] void Restart(Farewell farewell);

    std::filesystem::path OutFile(const std::string& name) const { return Setting.OutFolder + "/" + name; }

private:
    void Prepare();
    void RunStep(int index);
    void Finish();
    void JudgeErrors();
    void Judge(const std::vector<std::string>& errors);
    bool Excuse(const std::string& error);
    void ReportFailure(const std::string& reason);

    const Walk _walk;
    int _step = 0;
    std::int64_t _frames = 0;
    double _workOfOthers = 0; // processor seconds of all threads but the main one
};

}
