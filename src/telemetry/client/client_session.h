#pragma once

// Who the client's events are about, and when a session begins and ends.
//
// - Events that name the player wait until this run's login has told who he is. They keep their own time.
// - At a pause or quit those that still wait are stored. The next opening sends them with the last known profile.
// - Ten minutes away end a session. Its end is reported at the next opening, with the time of the leaving.

#include "engine/base/guid.h"
#include "telemetry/client/client_event_base.h"
#include "telemetry/event_emitter_facade_base.h"

#include <memory>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpResponse::Models
{

struct AccountInfoResult;

}

namespace App::Statistics::Client
{

class ClientSession : public AEventEmitterFacadeBase
{
public:
    static constexpr Lib::Engine::TimeSpan SESSION_THRESHOLD{10 * Lib::Engine::TimeSpan::TicksPerMinute};

    struct ProfileInfo
    {
        std::string ProfileId;
        bool IsDeveloper = false;
        std::string Flags;
        std::string Country;
        bool IsOrganic = false;

        static void Describe(Lib::Engine::TypeBuilder<ProfileInfo>& type);
    };

    class PastEvent
    {
    public:
        PastEvent() = default;
        explicit PastEvent(std::shared_ptr<Events::ClientEventBase> event);

        // with its time; none where the stored text named no known class
        std::shared_ptr<Events::ClientEventBase> ToEvent() const;

        static void Describe(Lib::Engine::TypeBuilder<PastEvent>& type);

    private:
        std::int64_t _time = 0;
        std::shared_ptr<Events::ClientEventBase> _payload;
    };

    // after a pause; the constructor has done it for the start
    void AppOpened();

    void ProfileUpdated(const Api::Protocol::Message::HttpResponse::Models::AccountInfoResult& accountInfo);

    static void ResetStoredData();

protected:
    ClientSession(std::shared_ptr<IStatisticsEventEmitter> emitter, Lib::Engine::Guid installId,
                  Lib::Engine::Guid sessionId);
    ~ClientSession() = default;

    // at a pause or quit
    void StoreSession();

    // never held back
    template <class TEvent>
    EmitEventScope<TEvent> AnonymousEventTransaction() const
    {
        return {&Emitter(), CreateEvent<TEvent>()};
    }

    template <class TEvent>
    EmitEventScope<TEvent> EventTransaction()
    {
        if (!_profileInfoIsActual)
            return QueuedEventTransaction<TEvent>();
        auto event = CreateEvent<TEvent>();
        FillInProfileInfo(*event);
        return {&Emitter(), std::move(event)};
    }

    // held back until the next profile or the next opening
    template <class TEvent>
    EmitEventScope<TEvent> QueuedEventTransaction()
    {
        auto event = CreateEvent<TEvent>();
        _eventsAwaitingProfileInfo.push_back(event);
        return {nullptr, std::move(event)};
    }

private:
    template <class TEvent>
    std::shared_ptr<TEvent> CreateEvent() const
    {
        auto event = std::make_shared<TEvent>();
        Stamp(*event);
        return event;
    }

    void Stamp(Events::AnonymousClientEventBase& event) const;
    void FillInProfileInfo(Events::ClientEventBase& event) const;
    void FillProfileInfoAndEmit(std::shared_ptr<Events::ClientEventBase> event) const;

    Lib::Engine::Guid _installId;
    Lib::Engine::Guid _sessionId;
    std::string _buildTag;
    float _platformId;
    ProfileInfo _profileInfo;
    bool _profileInfoIsActual = false; // it is from this run's login
    std::vector<std::shared_ptr<Events::ClientEventBase>> _eventsAwaitingProfileInfo;
};

}
