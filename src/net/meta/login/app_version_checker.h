#pragma once

#include "engine/loop/delayed_call.h"
#include "net/meta/http/i_http_client.h"

#include <memory>

namespace Lib::Net::Http
{

// Asks whether the meta server still accepts this version, until it says yes or no: every other answer is followed
// by a new check after two seconds of game time.
class AppVersionChecker final : public Api::IResponseListener, public Engine::Disposable
{
public:
    explicit AppVersionChecker(std::shared_ptr<Api::IHttpClient> client);

    Engine::EventList<> OnVersionConfirmed;
    Engine::EventList<> OnOldVersionDetected;

    // the first check
    void Init() { Check(); }

    void Dispose() override { _removeListener(); }

    void HandleServerEvent(const std::shared_ptr<const ServerResponseBase>& event) override;
    void HandleConnectionUpdate() override {}

private:
    void Check();
    void Confirm();

    const std::shared_ptr<Api::IHttpClient> _client;
    const RemoveListener _removeListener;
    Engine::DelayedCall _nextCheck;
};

}
