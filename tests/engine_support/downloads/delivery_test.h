#pragma once

#include "engine/base/files.h"
#include "engine/loop/posted_work.h"
#include "engine/net/web_server.h"
#include "tests/engine_support/support_test.h"
#include "tests/support/own_folders.h"
#include "tests/support/recorded_log.h"

#include <chrono>

namespace Lib::Engine
{

// Empty user folders, and a web server that the test scripts.
class DeliveryTest : public SupportTest, public Receiver
{
protected:
    std::string Url(const std::string& path) const
    {
        return "http://127.0.0.1:" + std::to_string(_server.Port()) + "/" + path;
    }

    // False when it has not happened after a minute of real time.
    bool RunUntil(const std::function<bool()>& condition)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (!condition() && std::chrono::steady_clock::now() < end)
        {
            WaitForPostedWork(0.001);
            RunFrame(_frame);
        }
        return condition();
    }

    OwnFolders _folders;
    RecordedLog _entries;
    std::function<void(WebExchange)> _serve;
    double _frame = 0.05;

private:
    void Serve(WebExchange exchange) { _serve(std::move(exchange)); }

    WebServer _server{{}, {this, &DeliveryTest::Serve}};
};

}
