#pragma once

#include "engine/base/event_list.h"
#include "engine/base/guid.h"
#include "net/battle/transport/connection_writer.h"
#include "net/battle/transport/payload.h"

#include <memory>
#include <string>
#include <vector>

namespace Lib::Net
{

// Where a battle server hears its players. They are known by their ids: one who comes back on a new
// connection is the same player, and the same writer reaches him.
class IServerResource
{
public:
    virtual ~IServerResource() = default;

    // A player's first call has come; OnRequest follows with it.
    Engine::EventList<const Engine::Guid&, const std::shared_ptr<IConnectionWriter<Payload>>&> OnConnect;

    // The writer takes the answer whether somebody handled the call.
    Engine::EventList<const Engine::Guid&, const Payload&, IConnectionWriter<bool>&> OnRequest;

    // He is gone, and not expected back. A later call of his is a first one again.
    Engine::EventList<const Engine::Guid&> OnDisconnect;

    // The humans of the battle from now on. They always get in, whatever strangers do, and may come back at any time.
    // Only those who know the battle's id are taken for them, also of those who have come before. Without an id the
    // players' own are enough.
    virtual void Expect(const std::vector<Engine::Guid>& /*players*/, const std::string& /*battleId*/ = {}) {}

    virtual std::uint32_t Port() const = 0;

    // Stops listening. Tells nobody.
    virtual void Dispose() = 0;
};

}
