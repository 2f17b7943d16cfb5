#include "net/meta/http/error_report_sender.h"

#include "engine/assets/json.h"
#include "tests/support/recorded_log.h"
#include "tests/support/scripted_peer.h"

#include <gtest/gtest.h>

namespace App::SentryIntegration
{
namespace
{

using namespace Lib::Engine;

TEST(ErrorReports, TheEndpointSaysWhereAndWithWhichKey)
{
    ScriptedPeer peer;
    ErrorReportSender sender;
    struct
    {
        std::string Endpoint, Target, Authorization;
    } cases[] = {
        {Format("http://abc@127.0.0.1:{0}/42", peer.Port()), "/api/42/store/",
         "Sentry sentry_version=7, sentry_key=abc"},
        {peer.Url("/reports/a@b"), "/reports/a@b", "none"},
    };
    for (auto& c : cases)
    {
        sender.Send({c.Endpoint, "a \"text\"\n", "install"});
        auto exchange = peer.Next();
        EXPECT_EQ(exchange.Request.Target, c.Target);
        EXPECT_EQ(FindHeader(exchange.Request.Headers, "X-Sentry-Auth").value_or("none"), c.Authorization);

        auto body = ParseJson(exchange.Request.Body);
        EXPECT_EQ(body.Find("event_id")->AsText()->size(), 32u);
        EXPECT_TRUE(body.Find("timestamp")->AsText()->ends_with("Z"));
        EXPECT_EQ(*body.Find("message"), JsonValue("a \"text\"\n"));
        EXPECT_EQ(*body.Find("user")->Find("email"), JsonValue("install"));
        exchange.Answer({});
    }
}

TEST(ErrorReports, ThirtyWaitAndAFailureIsNeitherLoggedNorRepeated)
{
    RecordedLog log;
    ScriptedPeer peer;
    ErrorReportSender sender;
    for (int i = 0; i < 40; ++i)
        sender.Send({peer.Url(Format("/{0}", i)), "", ""});

    for (int i = 0; i <= 30; ++i)
    {
        auto exchange = peer.Next();
        EXPECT_EQ(exchange.Request.Target, Format("/{0}", i));
        i == 0 ? exchange.Cut() : exchange.Answer({.Status = i == 1 ? 500 : 200});
    }
    sender.Send({peer.Url("/later"), "", ""});
    EXPECT_EQ(peer.Next().Request.Target, "/later");
    EXPECT_TRUE(log.Lines().empty());
}

}
}
