#include "tests/programs/player/player.h"

#include "bench/bar.h"
#include "engine/base/error_message.h"
#include "engine/base/files.h"
#include "engine/base/guid.h"
#include "engine/base/numbers.h"
#include "engine/loop/clock.h"
#include "engine/loop/posted_work.h"
#include "tests/programs/player/line_short_cuts.h"
#include "tests/programs/player/pictures.h"
#include "tests/programs/player/sight.h"
#include "tests/programs/player/words.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace Walks
{

using namespace Lib::Engine;

// in seconds, at the walk's end
static constexpr double errorLimit = 5;
static constexpr double secondPlayerLimit = 300;

// In real time servers and other players must get their turn as well, on a machine that may be busy with other work.
static constexpr double realTimeGrace = 60;

// Of usual ones there are 60 a second, or 30 in a window. Where there are fewer, the client can't have come as far.
static constexpr double fewestFramesPerSecond = 15;

// Their logs take as long to read as quiet menus take for a frame.
static constexpr int framesPerLookAtPrograms = 10;

static constexpr double tryLimit = 12; // seconds

static constexpr auto failedPicture = "failed.png";
static constexpr auto failedTree = "failed.txt";

// The build's tag is what the content step writes last, and only when it has found no fault.
static bool HasContentChanged()
{
    std::error_code missing;
    const auto built = last_write_time(BuildFolder() / "data/Resources/BuildTag.asset", missing);
    return missing || std::ranges::any_of(std::filesystem::recursive_directory_iterator("content"),
                                          [&](auto& entry) { return entry.last_write_time() > built; });
}

Player::Player(Walks::Setting setting, Walk walk)
    : Setting(std::move(setting)),
      Time(walk.HasCompany || Setting.IsGuest || Setting.HasWindow),
      _walk(std::move(walk))
{
    Time.SetCalendarShift(Setting.CalendarShift);
}

int Player::Play()
{
    int code = 0;
    try
    {
        if (Setting.OpeningStep < 0)
            Prepare();
        else
            RunStep(Setting.OpeningStep);
        while (Setting.NextStep < std::ssize(_walk.Steps))
            RunStep(Setting.NextStep++);
        Finish();
        fmt::print("{} has passed; its pictures are in {}\n", Setting.WalkFile, Setting.OutFolder);
    }
    catch (...)
    {
        ReportFailure(MessageOf(std::current_exception()));
        code = 1;
    }
    Programs.KillAll();
    Client.Quit();
    return code;
}

void Player::Prepare()
{
    std::filesystem::remove_all(Setting.WorkFolder());
    Files::CreateFolder(Setting.WorkFolder());
    Files::Delete(OutFile(failedPicture));
    Files::Delete(OutFile(failedTree));
    if (Setting.IsGuest)
        return;
    ClaimPorts(Setting);
    Setting.ServerToken = Guid::New().ToDigitText();
    if (HasContentChanged())
        Programs.RunToEnd("content", {BuildFolder() / "content"});
}

void Player::RunStep(int index)
{
    _step = index;
    const auto& step = _walk.Steps[index];

    // at once: after a crash it is all that tells the place
    fmt::print("{:7.2f}  {}  {}\n", Time.Now(), std::filesystem::path(step.Place).filename().string(), step.Line);
    std::fflush(stdout);

    if (step.Run)
        step.Run(*this);
    JudgeErrors();
}

void Player::Finish()
{
    WaitUntil(secondPlayerLimit, [&] { return Programs.HasPlayers() ? "a second player still walks" : Obstacle(); });

    for (int index = 0; index < std::ssize(_walk.Steps); ++index)
    {
        auto& came = Setting.ErrorsThatCame;
        if (!_walk.Steps[index].ExpectedError || !_walk.Steps[index].MustComeOnce)
            continue;
        WaitUntil(errorLimit, [&]() -> Obstacle {
            if (std::ranges::find(came, index) != came.end())
                return {};
            _step = index;
            return "no such error has been logged";
        });
    }
    Client.Quit();
    JudgeErrors();
}

void Player::RunFrame()
{
    const double seconds = Time.AwaitFrame();
    ++_frames;
    if (Client.IsRunning())
    {
        const double start = SecondsOf(CLOCK_MONOTONIC), threadStart = ThreadSeconds();
        Client.RunFrame(seconds);
        FrameWork = SecondsOf(CLOCK_MONOTONIC) - start;

        // the driver goes on drawing between two frames
        const double others = ProcessorSeconds() - ThreadSeconds();
        FrameOnIdleCores =
            SecondsOnIdleCores(ThreadSeconds() - threadStart, others - std::exchange(_workOfOthers, others));
    }
    else
        RunPostedWork();
    if (AfterFrame && !AfterFrame(seconds))
        AfterFrame = {};
    Judge(Client.TakeErrors());
    if (_frames % framesPerLookAtPrograms != 0)
        return;
    Judge(Programs.TakeErrors());
    if (Client.IsRunning() && Programs.IsRunning("line"))
        PrintNews(Time.Now());
}

void Player::Settle()
{
    for (int frame = 0; frame < 3; ++frame)
        RunFrame();
}

void Player::Wait(double seconds)
{
    // a long frame counts for as much as the game moves on in it
    for (double passed = 0; passed < seconds;)
    {
        const double start = Time.Now();
        RunFrame();
        passed += std::min(Time.Now() - start, Clock::LargestFrameStep());
    }
}

void Player::WaitUntil(double seconds, FunctionRef<Obstacle()> ask)
{
    const double grace = Time.IsReal() && !IsTrying ? realTimeGrace : 0;
    seconds = (IsTrying ? std::min(seconds, tryLimit) : seconds) + grace;
    const double end = Time.Now() + seconds;
    const double lastFrame = double(_frames) + (grace > 0 ? seconds * fewestFramesPerSecond : 0);
    for (auto obstacle = ask(); !obstacle.empty(); obstacle = ask())
    {
        if (Time.Now() >= end && double(_frames) >= lastFrame)
            Fail(fmt::format("after {} s, {}", seconds, obstacle));
        RunFrame();
    }
}

void Player::Restart(Farewell farewell)
{
    if (Setting.OpeningStep < 0)
        Fail("no client has been started");
    if (farewell == Farewell::Quit)
        Client.Quit();
    JudgeErrors();

    // counted time begins anew, and the calendar must not run backwards
    if (!Time.IsReal())
        Setting.CalendarShift += TruncTo<std::int64_t>(std::ceil(Time.Now()));
    ReplaceProcess(Setting);
}

void Player::JudgeErrors()
{
    Judge(Client.TakeErrors());
    Judge(Programs.TakeErrors());
}

void Player::Judge(const std::vector<std::string>& errors)
{
    for (auto& error : errors)
        if (!Excuse(error))
            Fail(error);
}

// An error may be expected anywhere above the step that causes it, or directly below.
bool Player::Excuse(const std::string& error)
{
    // every program says so whose build has no endpoint for error reports
    bool isExpected = error.contains("failed to start: no URI");

    // trouble of any kind brings errors of any kind
    if (!Setting.Trouble.empty() && error.starts_with("the client logs an error"))
    {
        fmt::print("{:7.2f}  {}\n", Time.Now(), error);
        isExpected = true;
    }
    for (int index = 0; index < std::ssize(_walk.Steps); ++index)
    {
        const auto& pattern = _walk.Steps[index].ExpectedError;
        if (!pattern && index >= Setting.NextStep)
            break;
        if (!pattern || !Matches(error, "*" + *pattern + "*"))
            continue;
        isExpected = true;
        if (auto& came = Setting.ErrorsThatCame; std::ranges::find(came, index) == came.end())
            came.push_back(index);
    }
    return isExpected;
}

void Player::ReportFailure(const std::string& reason)
{
    std::fflush(stdout);
    if (_walk.Steps.empty())
        return fmt::print(stderr, "{}: {}\n", Setting.WalkFile, reason);
    fmt::print(stderr, "{}: {}: {}\n", _walk.Steps[_step].Place, _walk.Steps[_step].Line, reason);
    if (!Client.IsRunning())
        return;

    Files::WriteWhole(OutFile(failedTree), Sight().Tree());
    WriteScreen(OutFile(failedPicture));
    fmt::print(stderr, "See {} and {}\n", OutFile(failedPicture).string(), OutFile(failedTree).string());
}

}
