#include "net/meta/offline/fake_http_request_dispatcher.h"

#include "engine/base/folders.h"
#include "engine/base/random.h"
#include "net/meta/http/response_reading.h"

namespace Lib::Net::Http
{

using namespace Engine;

FakeHttpRequestDispatcher::FakeHttpRequestDispatcher()
    : _fakeResponseProvider(CurrentFolders().StreamingAssets / FAKE_RESPONSE_PATH)
{}

bool FakeHttpRequestDispatcher::Send(std::shared_ptr<const HttpRequestBase> request, const std::string&)
{
    ++_unanswered;
    StartFiber(_fibers, AnswerLater(std::move(request)));
    return true;
}

Fiber FakeHttpRequestDispatcher::AnswerLater(std::shared_ptr<const HttpRequestBase> request)
{
    const auto milliseconds = Random::Int(100, 300);
    co_await RealSeconds(milliseconds / 1000.0);

    --_unanswered;
    const auto [statusCode, body] = _fakeResponseProvider.GetResponseByRequest(*request);
    // the last thing: a receiver may destroy the dispatcher
    OnResponseReceived.Raise(request, ReadResponse(request, statusCode, body));
}

}
