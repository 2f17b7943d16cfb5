#pragma once

#include "engine/assets/ref.h"
#include "engine/base/event_list.h"
#include "engine/base/numbers.h"
#include "engine/scene/scene_node.h"
#include "engine/tween/ease.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <variant>

// What tweens have in common behind their handles. Program code uses tween.h.

namespace Lib::Engine
{

enum class TweenLoops
{
    Restart,
    BackAndForth
};

enum class TweenEnd
{
    AsItStands,
    Complete, // jumps to its end; the callbacks on the way run inside the call
    CompleteSilently
};

enum class WhenNodeIsOff
{
    Kill,
    Pause
};

// What several tweens can share, to be killed together: an object, a number or a text.
class TweenId
{
public:
    TweenId(int number) : _id(number) {}
    TweenId(std::string text) : _id(std::move(text)) {}
    TweenId(const char* text) : _id(text) {}
    TweenId(const Object& object) : _id(object.Handle()) {}

    bool operator==(const TweenId&) const = default;

private:
    std::variant<int, std::string, ObjectHandle> _id;
};

struct TweenEvents
{
    EventList<> Play;     // before its start values are read, so it may still set them
    EventList<> Update;   // each time it was moved
    EventList<> Step;     // at the end of each loop
    EventList<> Complete; // at the end of the last one
    EventList<> Kill;     // once, however it ended

    void RemoveAll();
};

// Whole microseconds, in nanoseconds: 0.2f is a little more than 0.2 and would otherwise last a frame longer.
inline std::int64_t TweenTime(double seconds) { return RoundTo<std::int64_t>(std::max(seconds, 0.0) * 1e6) * 1000; }

class TweenState : public std::enable_shared_from_this<TweenState>
{
public:
    explicit TweenState(double seconds);
    virtual ~TweenState() = default;

    bool IsAlive() const { return _isAlive; }
    bool HasBegun() const { return _hasBegun; }

    // All times are whole nanoseconds: sums of parts and loops must meet exactly.
    static constexpr std::int64_t Never = std::numeric_limits<std::int64_t>::max();

    // of all loops; Never for endless ones
    std::int64_t Total() const { return Loops < 0 ? Never : _duration * std::max(Loops, 1); }
    double ElapsedFraction() const;

    // Moves to a time counted over all loops, forward or, as a part of a sequence, backward. Below 0 is the state
    // before the start.
    void Seek(std::int64_t time, bool isSilent);
    std::int64_t Time() const { return _time; }

    // Moves with game time, unless it is a part of a sequence.
    void Advance(std::int64_t now);
    void BecomePart() { _isPart = true; }
    bool IsPart() const { return _isPart; }

    void Kill(TweenEnd end);

    // Forgets all callbacks, which may hold the tween itself.
    virtual void Drop();

    TweenEvents Events;
    Ease Easing = DefaultEase;
    int Loops = 1; // below 0: endless
    TweenLoops LoopKind = TweenLoops::Restart;
    bool IsRelative = false;

    Ref<Object> Target;
    std::optional<TweenId> Id;

    Ref<SceneNode> LinkedNode;
    WhenNodeIsOff LinkKind = WhenNodeIsOff::Kill;
    std::uint32_t LinkedSince = 0; // the node's TimesOff

protected:
    virtual void Begin() {}

    // Goes to this part of a loop; below 0 to the state before it.
    virtual void Apply(double fraction, bool isSilent) = 0;
    virtual void KillParts() {}

    std::int64_t _duration; // of one loop

private:
    enum class LinkState
    {
        On,
        Paused,
        Lost
    };
    LinkState Link() const;

    // with the direction of that loop
    double PlaceInLoop(double fraction) const;
    bool PassLoops(std::int64_t loop, bool isSilent);
    bool Raise(const EventList<>& event, bool isSilent);

    std::int64_t _lastNow;
    std::int64_t _played = 0;
    std::int64_t _time = -1;
    std::int64_t _loop = 0;
    bool _isAlive = true;
    bool _hasBegun = false;
    bool _isPart = false;
};

}
