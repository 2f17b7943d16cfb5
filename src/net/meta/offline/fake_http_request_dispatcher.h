#pragma once

#include "engine/loop/own_fibers.h"
#include "net/meta/http/i_http_request_dispatcher.h"
#include "net/meta/offline/static_http_response_provider.h"

namespace Lib::Net::Http
{

// Answers from the canned files, each request after a delay of its own: answers may overtake each other.
class FakeHttpRequestDispatcher final : public IHttpRequestDispatcher
{
public:
    // among the streaming assets
    static constexpr std::string_view FAKE_RESPONSE_PATH = "FakeHttpResponse/";

    FakeHttpRequestDispatcher();

    bool Send(std::shared_ptr<const HttpRequestBase> request, const std::string& token) override;
    bool IsBusy() const override { return _unanswered > 0; }

    // Answers that are due still come, for as long as it lives.
    void Dispose() override {}

private:
    Engine::Fiber AnswerLater(std::shared_ptr<const HttpRequestBase> request);

    StaticHttpResponseProvider _fakeResponseProvider;
    int _unanswered = 0;
    Engine::OwnFibers _fibers;
};

}
