#include "engine/loop/task.h"

#include "engine/loop/clock.h"
#include "engine/loop/fiber.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/posted_work.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>
#include <thread>

namespace
{

using namespace Lib::Engine;

class TaskTest : public testing::Test
{
protected:
    void SetUp() override { ResetLoop(); }

    // writes what comes of the task: its result, or the message of its error
    Task<> Note(Task<int> task)
    {
        try
        {
            Trace += std::to_string(co_await task) + " ";
        }
        catch (const Error& error)
        {
            Trace += error.Message() + " ";
        }
    }

    std::string Trace;
};

TEST_F(TaskTest, SharesOneOutcomeWithAllWhoAwaitIt)
{
    struct
    {
        std::function<bool(const TaskSource<int>&)> Complete;
        std::string Expected;
    } cases[] = {
        {[](auto& source) { return source.SetResult(5); }, "5 "},
        {[](auto& source) { return source.SetError(std::make_exception_ptr(Error("failed"))); }, "failed "},
        {[](auto& source) { return source.SetCancelled(); }, "The operation was cancelled. "},
    };
    for (auto& c : cases)
    {
        RecordedLog log;
        Trace.clear();
        TaskSource<int> source;
        Note(source.GetTask()).Forget();
        Note(source.GetTask()).Forget();
        RunFrame(0);
        EXPECT_EQ(Trace, "");

        EXPECT_TRUE(c.Complete(source));
        EXPECT_FALSE(source.SetResult(6));
        EXPECT_EQ(Trace, ""); // nobody runs inside the completing call
        RunFrame(0);
        EXPECT_EQ(Trace, c.Expected + c.Expected);

        Note(source.GetTask()).Forget(); // after the end it goes on at once
        EXPECT_EQ(Trace, c.Expected + c.Expected + c.Expected);
        EXPECT_TRUE(log.Lines().empty());
    }
}

TEST_F(TaskTest, ReleasesWhoAwaitsADroppedSource)
{
    Note(TaskSource<int>().GetTask()).Forget();
    auto source = std::make_unique<TaskSource<int>>();
    Note(source->GetTask()).Forget();
    source.reset();
    RunFrame(0);
    EXPECT_EQ(Trace, "The operation was cancelled. The operation was cancelled. ");
}

TEST_F(TaskTest, LogsAnErrorThatNobodySees)
{
    RecordedLog log;
    auto fail = [](std::exception_ptr error) -> Task<> {
        co_await NextFrame();
        std::rethrow_exception(error);
    };
    fail(std::make_exception_ptr(Error("unseen"))).Forget();
    fail(std::make_exception_ptr(CancelledError())).Forget();
    {
        auto kept = fail(std::make_exception_ptr(Error("kept")));
        RunFrame(0);
        EXPECT_EQ(log.Lines(), std::vector<std::string>{"Exception: unseen"});
    }
    EXPECT_EQ(log.Lines(), (std::vector<std::string>{"Exception: unseen", "Exception: kept"}));
}

TEST_F(TaskTest, CancelsAWaitAtItsNextStep)
{
    CancelSource cancel;
    auto wait = [&cancel]() -> Task<int> {
        co_await Seconds(1000, cancel.Token());
        co_return 1;
    };
    Note(wait()).Forget();
    Note(RunTask([&cancel]() -> Task<int> {
        co_await Until([] { return false; }, cancel.Token());
        co_return 2;
    })).Forget();
    RunFrame(0);
    cancel.Cancel();
    EXPECT_EQ(Trace, "");
    RunFrame(0);
    EXPECT_EQ(Trace, "The operation was cancelled. The operation was cancelled. ");
}

TEST_F(TaskTest, FinishesAChainInOneStep)
{
    struct Depth
    {
        static Task<int> Descend(int depth)
        {
            if (depth == 0)
            {
                co_await NextFrame();
                co_return 0;
            }
            co_return 1 + co_await Descend(depth - 1);
        }
    };
    Note(Depth::Descend(1000)).Forget();
    RunFrame(0);
    EXPECT_EQ(Trace, "1000 ");
}

TEST_F(TaskTest, TakesAFrameForEachEndOfFrame)
{
    std::vector<std::int64_t> frames;
    RunTask([&]() -> Task<> {
        for (int i = 0; i < 5; i++)
        {
            co_await EndOfFrame();
            frames.push_back(Clock::FrameNumber());
        }
    }).Forget();
    for (int i = 0; i < 7; i++)
        RunFrame(0);
    EXPECT_EQ(frames, (std::vector<std::int64_t>{1, 2, 3, 4, 5}));
}

TEST_F(TaskTest, WaitsForAllBeforeItPassesOnTheFirstError)
{
    RecordedLog log;
    TaskSource<int> first, second, third;
    RunTask([&, all = WhenAll(first.GetTask(), second.GetTask(), third.GetTask())]() -> Task<> {
        try
        {
            co_await all;
        }
        catch (const Error& error)
        {
            Trace = error.Message();
        }
    }).Forget();
    third.SetError(std::make_exception_ptr(Error("third")));
    second.SetError(std::make_exception_ptr(Error("second")));
    RunFrame(0);
    EXPECT_EQ(Trace, "");
    first.SetResult(1);
    RunFrame(0);
    EXPECT_EQ(Trace, "second");
}

TEST_F(TaskTest, LeavesNothingBehindWhenAWaitingFiberStops)
{
    TaskSource<std::unique_ptr<int>> source;
    auto fiber = StartFiber(ProcessHost(),
                            [this, task = source.GetTask()]() -> Fiber { Trace += std::to_string(*co_await task); });
    auto stopped = StartFiber(ProcessHost(), [task = source.GetTask()]() -> Fiber { co_await task; });
    RunFrame(0);
    stopped.Stop();
    source.SetResult(std::make_unique<int>(3));
    RunFrame(0);
    EXPECT_EQ(Trace, "3");
    EXPECT_FALSE(fiber.IsRunning());
}

class PostedWorkTest : public testing::Test
{
protected:
    void SetUp() override { ResetLoop(); }
    void TearDown() override { ResetLoop(); }
};

TEST_F(PostedWorkTest, RunsInOrderAndLeavesLaterPostsForTheNextFrame)
{
    RecordedLog log;
    std::string trace;
    PostToMain([&] {
        trace += "a";
        PostToMain([&] { trace += "c"; });
    });
    PostToMain([] { throw Error("broken"); });
    PostToMain([&] { trace += "b"; });
    RunFrame(0);
    EXPECT_EQ(trace, "ab");
    RunFrame(0);
    EXPECT_EQ(trace, "abc");
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(PostedWorkTest, HandsOverWhatManyThreadsPost)
{
    constexpr int each = 1000;
    std::vector<int> next(4, 0);
    std::vector<std::thread> threads;
    for (int thread = 0; thread < 4; thread++)
        threads.emplace_back([&next, thread] {
            for (int i = 0; i < each; i++)
                PostToMain([&next, thread, i] { next[thread] = next[thread] == i ? i + 1 : -1; });
        });
    for (int frame = 0; frame < 50; frame++)
        RunFrame(0);
    for (auto& thread : threads)
        thread.join();
    RunFrame(0);
    EXPECT_EQ(next, std::vector<int>(4, each));
}

TEST_F(PostedWorkTest, GivesBackResultsAndErrorsOfWorkers)
{
    std::vector<Task<int>> tasks;
    for (int i = 0; i < 20; i++)
        tasks.push_back(RunOnWorker([i, data = std::make_unique<int>(i)] {
            if (i == 13)
                throw Error("unlucky");
            return *data * 2;
        }));

    int sum = 0;
    std::string error;
    auto all = RunTask([&]() -> Task<> {
        for (auto& task : tasks)
        {
            try
            {
                sum += co_await task;
            }
            catch (const Error& caught)
            {
                error = caught.Message();
            }
        }
    });
    while (!all.IsDone())
    {
        RunFrame(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(sum, 2 * (190 - 13));
    EXPECT_EQ(error, "unlucky");
}

// The end of the program finds jobs that wait, run and have just finished.
TEST_F(PostedWorkTest, StopsWithWorkLeft)
{
    for (int i = 0; i < 50; i++)
        RunOnWorker([] { std::this_thread::sleep_for(std::chrono::microseconds(100)); }).Forget();
    StopWorkers();
    auto again = RunOnWorker([] { return 1; });
    while (!again.IsDone())
        RunFrame(0);
}

}
