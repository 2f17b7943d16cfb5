#include "server/world/commands_buffer.h"

#include <algorithm>
#include <utility>

namespace Mechanic::Battle::Impl::Shared::System
{

std::int64_t CommandsWindow::HeldCount() const
{
    return std::ranges::count_if(Slots, [](auto& slot) { return slot.has_value(); });
}

bool CommandsWindow::IsAlreadyInBuffer(const CommandsSnapshot& snapshot) const
{
    return std::ranges::any_of(Slots, [&](auto& slot) { return slot && slot->Frame == snapshot.Frame; });
}

bool CommandsWindow::IsNewerFrameWasAlreadyProcessed(const CommandsSnapshot& snapshot) const
{
    return snapshot.Frame < NextFrameToProcess;
}

std::optional<CommandsSnapshot> CommandsWindow::ShiftSnapshotsLeft()
{
    std::ranges::rotate(Slots, Slots.begin() + 1);
    return std::exchange(Slots.back(), std::nullopt);
}

bool CommandsWindow::TryToPlaceRelativeToOtherSnapshots(const CommandsSnapshot& snapshot)
{
    auto slot = snapshot.Frame - NextFrameToProcess;
    if (slot < 0 || slot >= Size())
        return false;
    Slots[std::size_t(slot)] = snapshot;
    return true;
}

bool CommandsWindow::TryPlaceNewestOnTopAndShiftOtherSnapshots(const CommandsSnapshot& snapshot)
{
    if (std::ranges::any_of(Slots, [&](auto& slot) { return slot && slot->Frame >= snapshot.Frame; }))
        return false;

    // The window moves forward, so frames move to slots that have been dealt with.
    NextFrameToProcess = snapshot.Frame - Size() + 1;
    for (auto& slot : Slots)
        if (auto held = std::exchange(slot, std::nullopt))
            TryToPlaceRelativeToOtherSnapshots(*held);
    Slots.back() = snapshot;
    return true;
}

bool ACommandsBufferStrategy::Add(const CommandsSnapshot& snapshot, CommandsWindow& window)
{
    if (window.IsNewerFrameWasAlreadyProcessed(snapshot))
        return false;
    return window.IsAlreadyInBuffer(snapshot) || window.TryToPlaceRelativeToOtherSnapshots(snapshot) ||
           window.TryPlaceNewestOnTopAndShiftOtherSnapshots(snapshot);
}

std::optional<CommandsSnapshot> ACommandsBufferStrategy::TryTake(CommandsWindow& window)
{
    auto snapshot = window.ShiftSnapshotsLeft();
    if (snapshot)
        window.NextFrameToProcess = std::int64_t(snapshot->Frame) + 1;
    return snapshot;
}

bool CommandsBufferClientSidePredictionStrategy::Add(const CommandsSnapshot& snapshot, CommandsWindow& window)
{
    _presses.Hear(snapshot, window.NextFrameToProcess);
    return ACommandsBufferStrategy::Add(snapshot, window);
}

void CommandsBufferClientSidePredictionStrategy::AfterAddAction(const CommandsSnapshot&, CommandsWindow& window, bool)
{
    if (!_isFilling || window.HeldCount() < _fillSize)
        return;
    _isFilling = false;
    if (window.HeldCount() == 0)
        return;

    while (!window.Slots.front())
        window.ShiftSnapshotsLeft();
    window.NextFrameToProcess = window.Slots.front()->Frame;
}

std::optional<CommandsSnapshot> CommandsBufferClientSidePredictionStrategy::TryTake(CommandsWindow& window)
{
    if (window.HeldCount() == 0)
        _isFilling = true;
    auto snapshot = _isFilling ? std::nullopt : ACommandsBufferStrategy::TryTake(window);
    if (snapshot)
        _presses.HandTo(*snapshot);
    return snapshot;
}

bool CommandsBufferImmediateStrategy::Add(const CommandsSnapshot& snapshot, CommandsWindow& window)
{
    if (window.IsNewerFrameWasAlreadyProcessed(snapshot))
        return false;
    if (window.IsAlreadyInBuffer(snapshot) || !Remember(snapshot.Frame))
        return true;

    if (auto overtaken = std::exchange(window.Slots.front(), snapshot))
        ProcessWithoutMoving(std::move(*overtaken));
    return true;
}

void CommandsBufferImmediateStrategy::AfterAddAction(const CommandsSnapshot& snapshot, CommandsWindow& window,
                                                     bool isKept)
{
    if (!isKept && snapshot.Frame >= window.NextFrameToProcess - REMEMBERED_FRAMES && Remember(snapshot.Frame))
        ProcessWithoutMoving(snapshot);
}

bool CommandsBufferImmediateStrategy::Remember(std::int32_t frame)
{
    if (std::ranges::count(_rememberedFrames, frame) > 0)
        return false;
    if (frame >= 0)
        _rememberedFrames.push_back(frame);
    if (std::ssize(_rememberedFrames) > REMEMBERED_FRAMES)
        _rememberedFrames.pop_front();
    return true;
}

void CommandsBufferImmediateStrategy::ProcessWithoutMoving(CommandsSnapshot snapshot) const
{
    snapshot.MoveDirection = {0, 0};
    _processInput(snapshot);
}

CommandsBuffer::CommandsBuffer(std::unique_ptr<ACommandsBufferStrategy> strategy) : _strategy(std::move(strategy))
{
    _window.Slots.resize(std::size_t(_strategy->BufferSize));
}

bool CommandsBuffer::Add(const CommandsSnapshot& snapshot)
{
    if (snapshot.Frame + RECONNECT_THRESHOLD < _window.NextFrameToProcess)
        _window.NextFrameToProcess = snapshot.Frame;

    bool isKept = _strategy->Add(snapshot, _window);
    _strategy->AfterAddAction(snapshot, _window, isKept);
    return isKept;
}

const CommandsSnapshot& CommandsBuffer::Take()
{
    _taken = _strategy->TryTake(_window);
    if (!_taken)
        return _continuation;
    ContinueFrom(*_taken);
    return *_taken;
}

// He walks on, and holds and aims what he holds.
void CommandsBuffer::ContinueFrom(const CommandsSnapshot& snapshot)
{
    _continuation.Frame = static_cast<std::int32_t>(-std::int64_t(snapshot.Frame));
    _continuation.MoveDirection = snapshot.MoveDirection;

    _continuation.FiredAbilities.clear();
    snapshot.AppendHeldTo(_continuation.FiredAbilities);
}

}
