#pragma once

#include "battle/foundation/components/commands.h"
#include "server/world/untaken_presses.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

// A client sends each frame of input three times, and any of them may be late or lost. A tick needs exactly one.
//
// - Frames are the client's numbers and may be any, so sums of them have 64 bits.
// - A frame is applied at most once, and never after a newer one.
// - A tick without a frame of its own goes on as the last one did, but repeats no press.
// - A press counts once, also where no tick takes its frame.
namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Commands::CommandsSnapshot;

// The frames that wait. Slot i is meant for frame NextFrameToProcess + i.
struct CommandsWindow
{
    std::vector<std::optional<CommandsSnapshot>> Slots;
    std::int64_t NextFrameToProcess = 0;

    std::int64_t Size() const { return std::ssize(Slots); }
    std::int64_t HeldCount() const;
    bool IsAlreadyInBuffer(const CommandsSnapshot& snapshot) const;
    bool IsNewerFrameWasAlreadyProcessed(const CommandsSnapshot& snapshot) const;

    // answers what the first slot held
    std::optional<CommandsSnapshot> ShiftSnapshotsLeft();
    bool TryToPlaceRelativeToOtherSnapshots(const CommandsSnapshot& snapshot);
    bool TryPlaceNewestOnTopAndShiftOtherSnapshots(const CommandsSnapshot& snapshot);
};

// Which frames wait, and when they leave. As it stands: each in its slot, and one slot per tick.
class ACommandsBufferStrategy
{
public:
    virtual ~ACommandsBufferStrategy() = default;

    const std::int32_t BufferSize;

    // whether it is kept
    virtual bool Add(const CommandsSnapshot& snapshot, CommandsWindow& window);
    virtual void AfterAddAction(const CommandsSnapshot&, CommandsWindow&, bool /*isKept*/) {}
    virtual std::optional<CommandsSnapshot> TryTake(CommandsWindow& window);
    virtual bool IsBufferSizeSupported(std::int32_t size) const { return size > 1; }

protected:
    explicit ACommandsBufferStrategy(std::int32_t bufferSize) : BufferSize(bufferSize) {}
};

class CommandsBufferNaiveStrategy final : public ACommandsBufferStrategy
{
public:
    explicit CommandsBufferNaiveStrategy(std::int32_t bufferSize) : ACommandsBufferStrategy(bufferSize) {}
};

// Having run dry it waits for so many frames, and then begins with the oldest, whichever was expected.
class CommandsBufferClientSidePredictionStrategy final : public ACommandsBufferStrategy
{
public:
    CommandsBufferClientSidePredictionStrategy(std::int32_t bufferSize, std::int32_t fillSize)
        : ACommandsBufferStrategy(bufferSize),
          _fillSize(fillSize)
    {}

    bool Add(const CommandsSnapshot& snapshot, CommandsWindow& window) override;
    void AfterAddAction(const CommandsSnapshot& snapshot, CommandsWindow& window, bool isKept) override;
    std::optional<CommandsSnapshot> TryTake(CommandsWindow& window) override;

private:
    const std::int32_t _fillSize;
    bool _isFilling = true;
    UntakenPresses _presses;
};

// Keeps only the newest frame. One that is overtaken or a little late fires its buttons at once, but moves nobody.
class CommandsBufferImmediateStrategy final : public ACommandsBufferStrategy
{
public:
    static constexpr std::int32_t REMEMBERED_FRAMES = 3;

    explicit CommandsBufferImmediateStrategy(std::function<void(const CommandsSnapshot&)> processInput)
        : ACommandsBufferStrategy(1),
          _processInput(std::move(processInput))
    {}

    bool Add(const CommandsSnapshot& snapshot, CommandsWindow& window) override;
    void AfterAddAction(const CommandsSnapshot& snapshot, CommandsWindow& window, bool isKept) override;
    bool IsBufferSizeSupported(std::int32_t size) const override { return size == 1; }

private:
    // false when it is remembered already
    bool Remember(std::int32_t frame);
    void ProcessWithoutMoving(CommandsSnapshot snapshot) const;

    std::function<void(const CommandsSnapshot&)> _processInput;
    std::deque<std::int32_t> _rememberedFrames;
};

// The input of one player.
class CommandsBuffer
{
public:
    // A frame so far behind tells that the client has begun to count anew.
    static constexpr std::int64_t RECONNECT_THRESHOLD = 100;

    explicit CommandsBuffer(std::unique_ptr<ACommandsBufferStrategy> strategy);

    // whether it is kept
    bool Add(const CommandsSnapshot& snapshot);

    // That of this tick, valid until the next call. A continuation has the negated number of the frame that it follows.
    const CommandsSnapshot& Take();
    // whether that was one of the player's own
    bool WasCommandAvailable() const { return _taken.has_value(); }

private:
    void ContinueFrom(const CommandsSnapshot& snapshot);

    std::unique_ptr<ACommandsBufferStrategy> _strategy;
    CommandsWindow _window;
    std::optional<CommandsSnapshot> _taken;
    CommandsSnapshot _continuation;
};

}
