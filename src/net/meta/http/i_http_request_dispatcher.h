#pragma once

#include "engine/base/disposable.h"
#include "engine/base/event_list.h"

#include <memory>
#include <string>

namespace Lib::Net::Http
{

class HttpRequestBase;
class ServerResponseBase;

// Gets requests answered: by the meta server, or from canned files.
class IHttpRequestDispatcher : public Engine::Disposable
{
public:
    // Never raised inside Send. A receiver may destroy the dispatcher.
    Engine::EventList<const std::shared_ptr<const HttpRequestBase>&, const std::shared_ptr<const ServerResponseBase>&>
        OnResponseReceived;

    // False when the request was dropped: no answer will come.
    virtual bool Send(std::shared_ptr<const HttpRequestBase> request, const std::string& token) = 0;

    virtual bool IsBusy() const = 0;
};

}
