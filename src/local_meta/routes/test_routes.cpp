/*
 * Lets tests cause or see what is otherwise hard to reach: a watched ad, a dropped queue, a
 * player's squad, a stopped process and a shifted calendar. AddTestRoutes registers the handlers
 * under "internal/", so the empty token requirement given there has no effect. They read their
 * arguments from the JSON body through TextIn and WholeNumberIn. The calendar's shift outlasts its
 * request and holds until the next one replaces it.
 */
#include "local_meta/routes/routes.h"

#include "engine/base/wall_clock.h"
#include "local_meta/battles/queue.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/store.h"
#include "local_meta/social/squads.h"

#include <atomic>
#include <chrono>

namespace App::LocalMeta
{

using namespace Lib::Engine;

namespace
{

// While it lives, the calendar of this process runs so far from the real one.
class ShiftedCalendar
{
public:
    // _before is initialized ahead of this body, so the source is already switched when the new
    // shift is written.
    explicit ShiftedCalendar(std::int64_t seconds) { _seconds = seconds; }
    ~ShiftedCalendar() { WallClock::SetSource(_before); }

private:
    static DateTime Read()
    {
        // Reads the system clock directly, since WallClock would lead back into this function.
        const std::chrono::duration<double> real = std::chrono::system_clock::now().time_since_epoch();
        return DateTime::FromUnixSeconds(_seconds) + TimeSpan::FromSeconds(real.count());
    }

    // Static because Read is a plain function without an object, and atomic because other threads
    // may read the clock while a test changes it. Hence only one calendar should live at a time.
    static inline std::atomic<std::int64_t> _seconds;
    WallClock::Source _before = WallClock::SetSource(&Read);
};

}

static std::int64_t WholeNumberIn(const JsonValue& body, std::string_view name, std::int64_t least, std::int64_t most)
{
    auto* member = body.Find(name);
    auto* number = member ? member->AsInteger() : nullptr;
    // A missing member, one that is no integer and one out of range get the same refusal; both
    // bounds are allowed values.
    if (!number || *number < least || *number > most)
        throw Refusal(Format("\"{0}\" must be a whole number from {1} to {2}.", name, least, most));
    return *number;
}

static JsonValue WatchAd(Services& services, Sockets& sockets, Call& call)
{
    // A text that is no GUID becomes the default one instead of failing here.
    const auto id = Guid::TryParse(TextIn(call.Body, "player_uuid")).value_or(Guid());
    services.Accounts.Change(id, [&](Account& account) {
        if (!account.IsRegistered())
            throw Refusal("There is no such player.");
        const auto ad = RewardAd(account, TextIn(call.Body, "placement"));
        sockets.Tell(id, "ads:impression_reward", ad.Reward);
        sockets.Tell(id, "ads:megacrate_state_updated", ad.MegaCrate);
    });
    return {};
}

void AddTestRoutes(Router& router, Services& services, Sockets& sockets, Queue& queue, Squads& squads)
{
    router.Add(HttpMethod::Post, "internal/v1/test/ad_watched", {},
               [&](Call& call) { return WatchAd(services, sockets, call); });
    router.Add(HttpMethod::Post, "internal/v1/test/drop_queue", {}, [&](Call&) {
        queue.DropAfter(0);
        return JsonValue();
    });
    router.Add(HttpMethod::Post, "internal/v1/test/squad", {}, [&](Call& call) {
        const auto squad = squads.FindOf(Guid::TryParse(TextIn(call.Body, "player_uuid")).value_or(Guid()));
        // A player without a squad is answered with an empty JSON value, not with a refusal.
        return squad ? Api::Protocol::Message::JsonSerializers::WriteRecord(squads.View(*squad)) : JsonValue();
    });
    router.Add(HttpMethod::Post, "internal/v1/test/stop", {}, [&](Call& call) {
        router.StopAfter(TextIn(call.Body, "after"), WholeNumberIn(call.Body, "seconds", 0, SecondsPerDay));
        return JsonValue();
    });
    // std::function may copy the handler, so the calendar sits behind a shared pointer and the
    // copies share one.
    router.Add(HttpMethod::Post, "internal/v1/test/clock", {},
               [calendar = std::make_shared<std::optional<ShiftedCalendar>>()](Call& call) {
                   constexpr auto most = 50 * 365 * SecondsPerDay;
                   // emplace destroys the former calendar first, which restores the real source.
                   // Shifts therefore replace each other and don't add up: 60 and then 120 leaves
                   // 120.
                   calendar->emplace(WholeNumberIn(call.Body, "shiftSeconds", -most, most));
                   return JsonValue();
               });
}

}
