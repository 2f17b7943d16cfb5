/*
 * Finds out what one copy of an effect adds to a frame, by showing batches that grow until they
 * are slow enough to measure. A tap makes OnUpdate start a fiber, which for each batch makes
 * inactive copies, measures them switched on, destroys them and asks NextCount for a larger
 * number. The frame times of the last batch, divided by its count, go to the plot and the label.
 * Only one fiber runs at a time, since all runs share the list of copies.
 */
#include "tools/benchmarks/vfx_benchmark.h"

#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/input/input.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_clock.h"
#include "engine/render/graphics.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"
#include "engine/ui/text_label.h"
#include "engine_support/scene/scopes.h"

#include <algorithm>

using namespace Lib::Engine;

namespace App::Benchmarks
{

void VfxBenchmark::Describe(TypeBuilder<VfxBenchmark>& type)
{
    type.Define<SceneBehaviour>({FIELD(Plot), FIELD(StartCount), FIELD(VfxBlueprints), FIELD(VfxTime)});
    type.Needs<TextLabel>();
}

void VfxBenchmark::OnCreated() { _text = Node().FindComponent<TextLabel>(); }

void VfxBenchmark::OnStarted()
{
    SetTargetFrameRate(FPS);
    SetVerticalSyncCount(1);
    // however slow the frames are, a batch has as many, and its particles go through the same states
    Clock::SetLargestFrameStep(SPF);
    _text->SetCaption("Click to start benchmark...");
}

void VfxBenchmark::OnUpdate()
{
    const auto touchCount = Input::Touches().size();
    const bool isTapped = touchCount != _previousTouchCount || Input::WentDown(MouseButton::Left);
    // Kept up to date during a run too, or a touch from that time would count as a tap afterwards.
    // Any change counts, so lifting a finger is a tap as well.
    _previousTouchCount = touchCount;

    // The index starts at -1, so the first tap takes blueprint 0. After the last blueprint taps do
    // nothing.
    if (isTapped && !IsRunning() && HasNextEffect())
        _fiber = StartFiber(*this, BenchmarkFiber(VfxBlueprints[++_currentBenchMarkedVFXId]));
}

Fiber VfxBenchmark::BenchmarkFiber(Ref<SceneNode> blueprint)
{
    co_await Seconds(1);
    _text->SetCaption("Waiting for the benchmark to finish...");
    _effectName = blueprint->Child(0).Name();
    Plot->Clear();

    // A count of 0 would stay 0 however often it is multiplied, and the loop would not end.
    int count = std::max(StartCount, 1);
    while (true)
    {
        MakeCopies(*blueprint, count);
        _text->SetCaption(Format("Showing {0} VFXes.", count));
        std::vector<float> history;
        // Room made beforehand, so that adding a frame time needn't reallocate in the middle of
        // the measurement.
        history.reserve(5000);
        // Lets the frames that bear the cost of making the copies pass before the measurement
        // begins.
        co_await EndOfFrame();
        co_await EndOfFrame();

        co_await Measure(history);
        DestroyCopies();

        const auto next = NextCount(count, history);
        if (!next)
            co_return ShowResult(std::move(history), count);
        count = *next;
    }
}

Fiber VfxBenchmark::Measure(std::vector<float>& history)
{
    FinishDrawing();
    // The length of the batch is counted in game time, the frames in real time. With steps of at
    // most 1/60 s, frames of 100 ms need 600 frames, a real minute, for 10 s of effect.
    const double startTime = Clock::Now();
    auto frameStart = RealNanoseconds();
    for (auto& copy : _copies)
        copy->SetActive(true);

    do
    {
        co_await EndOfFrame();
        // or the device's work would count for some later frame
        FinishDrawing();
        const auto now = RealNanoseconds();
        // The end of one frame is the start of the next, so no time is lost between them.
        history.push_back(float((now - std::exchange(frameStart, now)) / 1'000'000));
    } while (Clock::Now() - startTime < VfxTime);
}

std::optional<int> VfxBenchmark::NextCount(int count, std::span<const float> history) const
{
    // With the default time these are about 166.7 ms for a frame and 100,000 ms for a run.
    const float msPerFrameThreshold = 1000 * SPF * THRESHOLD_MULTIPLIER;
    const float msPerRunThreshold = VfxTime * THRESHOLD_MULTIPLIER * 1000;

    float maximum = 0, sum = 0;
    for (float milliseconds : history)
    {
        maximum = std::max(maximum, milliseconds);
        sum += milliseconds;
    }
    if (maximum > msPerFrameThreshold || sum > msPerRunThreshold || count >= MostCopies)
        return {};

    // what was too short to measure counts as a millisecond
    const float room = std::min(msPerFrameThreshold / std::max(maximum, 1.f), msPerRunThreshold / std::max(sum, 1.f));
    // Twice the count that would reach the nearer threshold if time grew evenly. 200 copies with a
    // worst frame of 20 ms and a sum of 10,000 ms have room for 8.33 times as many, 1666, which
    // gives 3332. The count at least doubles or reaches MostCopies, so the batches come to an end.
    return 2 * std::min(TruncTo<int>(std::max(room, 1.f) * float(count)), MostCopies / 2);
}

void VfxBenchmark::MakeCopies(SceneNode& blueprint, int count)
{
    // Copies of a disabled blueprint start out inactive, so no effect plays before Measure
    // switches them on together.
    const Scopes::TemporarilyDisabledSceneNode disabled(blueprint);
    for (int i = 0; i < count; ++i)
        _copies.emplace_back(&Instantiate(blueprint))->SetHidden(true);
}

void VfxBenchmark::DestroyCopies()
{
    // an effect may have ended by itself
    for (auto& copy : std::exchange(_copies, {}))
        if (copy)
            Destroy(*copy);
}

void VfxBenchmark::ShowResult(std::vector<float> history, int count)
{
    // A frame of 200 ms with 4000 copies becomes 0.05 ms.
    for (float& milliseconds : history)
        milliseconds /= float(count);
    Plot->Show(history);

    _text->SetCaption(
        "Per one " + _effectName + "\n" +
        Format("Max: <color=#{0}>{1:0.##}ms</color> per frame.\n", Plot->MaxColor, Plot->Max()) +
        Format("90% of frames take less than <color=#{0}>{1:0.##}ms</color>\n", Plot->P90Color, Plot->P90()) +
        Format("AVG: <color=#{0}>{1:0.##}ms</color>\n", Plot->AvgColor, Plot->AVG()));
}

}
