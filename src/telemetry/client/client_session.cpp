/*
 * Decides when a client event leaves and which profile it carries. An event is stamped with the
 * run's ids at creation; it then goes straight to the emitter once ProfileUpdated has run, or
 * waits in a queue before that. StoreSession moves the queue to storage, and AppOpened sends what
 * is stored there before it reports any session change.
 */
#include "telemetry/client/client_session.h"

#include "config/app_settings/build_tag.h"
#include "config/app_settings/platform_identifier.h"
#include "engine_support/prefs/keystash_object_storage.h"
#include "net/meta/protocol/account_api.h"
#include "telemetry/client/client_local_statistics.h"
#include "telemetry/client/flow_events.h"

#include <fmt/format.h>

namespace App::Statistics::Client
{

using namespace Lib::Engine;
using namespace Events;
using Prefs::KeystashObjectStorage;

namespace
{

const KeystashObjectStorage<ClientSession::ProfileInfo> STORED_PROFILE("ClientStatistics#Profile");
const KeystashObjectStorage<std::int64_t> STORED_LAST_ACTIVITY("ClientStatistics#LastActivityAt");
const KeystashObjectStorage<std::vector<ClientSession::PastEvent>> STORED_EVENTS("ClientStatistics#Events");

}

ClientSession::ClientSession(std::shared_ptr<IStatisticsEventEmitter> emitter, Guid installId, Guid sessionId)
    : AEventEmitterFacadeBase(std::move(emitter)),
      _installId(installId),
      _sessionId(sessionId),
      _buildTag(Settings::BuildTag::GetTag()),
      _platformId(static_cast<float>(Settings::PlatformIdentifier::GetPlatformId())),
      _profileInfo(STORED_PROFILE.Load())
{
    // This runs in the body because it needs the loaded profile and the ids set above. No login
    // has come yet, so the session events it creates are queued, while stored ones leave with the
    // loaded profile.
    AppOpened();
}

void ClientSession::AppOpened()
{
    _eventsAwaitingProfileInfo.clear();
    for (auto& past : STORED_EVENTS.Load())
        if (auto event = past.ToEvent())
            FillProfileInfoAndEmit(std::move(event));
    STORED_EVENTS.Delete();

    if (const auto seconds = STORED_LAST_ACTIVITY.Load(); seconds != 0)
    {
        const auto lastActivity = FromStoredSeconds(seconds);
        // After 9 minutes the session goes on and nothing is reported; at exactly 10 minutes a
        // finish and then a start are. A stored 0 counts as no known leaving and gives a start
        // alone.
        if (DateTime::UtcNow() - lastActivity < SESSION_THRESHOLD)
            return;
        EventTransaction<Flow::SessionFinishEvent>()->EventTime = DateTimeOffset(lastActivity);
    }
    EventTransaction<Flow::SessionStartEvent>();
}

void ClientSession::StoreSession()
{
    STORED_LAST_ACTIVITY.Save(DateTime::UtcNow().ToUnixSeconds());

    // a quit may follow a pause, whose events must stay
    auto stored = STORED_EVENTS.Load();
    // The exchange empties the queue, so a second call doesn't store the same events twice: two
    // events at a pause and one more before the quit make three.
    for (auto& event : std::exchange(_eventsAwaitingProfileInfo, {}))
        stored.emplace_back(std::move(event));
    STORED_EVENTS.Save(stored);
}

void ClientSession::ProfileUpdated(const Api::Protocol::Message::HttpResponse::Models::AccountInfoResult& accountInfo)
{
    // The values are matched by position, so they must follow the order of ProfileInfo's members.
    // Flags "a" and "b" become "a,b".
    _profileInfo = {accountInfo.Uuid, accountInfo.IsDeveloper, fmt::to_string(fmt::join(accountInfo.Flags, ",")),
                    accountInfo.GeoLocation, accountInfo.IsOrganic};
    _profileInfoIsActual = true;
    STORED_PROFILE.Save(_profileInfo);

    for (auto& event : std::exchange(_eventsAwaitingProfileInfo, {}))
        FillProfileInfoAndEmit(std::move(event));
    STORED_EVENTS.Delete();
}

void ClientSession::ResetStoredData()
{
    STORED_PROFILE.Delete();
    STORED_LAST_ACTIVITY.Delete();
    STORED_EVENTS.Delete();
}

// Done at creation, so an event that is stored and sent by a later run keeps the SessionId of the
// run that made it.
void ClientSession::Stamp(AnonymousClientEventBase& event) const
{
    event.InstallId = _installId;
    event.SessionId = _sessionId;
    event.BuildTag = _buildTag;
    event.PlatformId = _platformId;
}

void ClientSession::FillInProfileInfo(ClientEventBase& event) const
{
    event.ProfileId = _profileInfo.ProfileId;
    event.IsDeveloper = _profileInfo.IsDeveloper;
    event.Flags = _profileInfo.Flags;
    event.Country = _profileInfo.Country;
    event.IsOrganic = _profileInfo.IsOrganic;
}

void ClientSession::FillProfileInfoAndEmit(std::shared_ptr<ClientEventBase> event) const
{
    FillInProfileInfo(*event);
    Emitter().EmitEvent(std::move(event));
}

void ClientSession::ProfileInfo::Describe(TypeBuilder<ProfileInfo>& type)
{
    type.Define({FIELD(ProfileId), FIELD(IsDeveloper), FIELD(Flags), FIELD(Country), FIELD(IsOrganic)});
}

// _time is declared before _payload and so is initialized first, while event still holds its
// pointer. With the members swapped, event would be read after the move.
ClientSession::PastEvent::PastEvent(std::shared_ptr<ClientEventBase> event)
    : _time(event->EventTime.ToUnixSeconds()),
      _payload(std::move(event))
{}

std::shared_ptr<ClientEventBase> ClientSession::PastEvent::ToEvent() const
{
    if (_payload)
        _payload->EventTime = DateTimeOffset(FromStoredSeconds(_time));
    return _payload;
}

void ClientSession::PastEvent::Describe(TypeBuilder<PastEvent>& type)
{
    type.Define({FIELD(_time, .Json = "time"), FIELD(_payload, .Json = "payload")});
}

}
