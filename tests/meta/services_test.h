#pragma once

#include "engine/base/random.h"
#include "engine/base/wall_clock.h"
#include "engine_support/localization/localization_manager.h"
#include "meta/matching/best_server_region_detector.h"
#include "net/meta/login/token_data.h"
#include "tests/support/game_content_test.h"
#include "tests/support/local_meta_server.h"
#include "tests/support/meta/commands.h"
#include "tests/support/meta/meta_player.h"

namespace Mechanic::Meta::Testing
{

using namespace Lib::Engine;
using Texts = std::vector<std::string>;

// The game's content, a seed, and a calendar that only the test moves. Errors in the log fail it, unless it names them.
class SetClockTest : public GameContentTest
{
protected:
    // the fourth day of the season, whose premium task is a loot box
    static inline const DateTime Morning{2024, 1, 4, 10, 0, 0, TimeKind::Utc};

    SetClockTest()
    {
        SetNow(Morning);
        Random::Reseed(1);
        Lib::Basis::MessagePubSub::Reset();
        RunFrame(0);
    }

    ~SetClockTest() override
    {
        for (auto& line : _errors.Lines())
            EXPECT_TRUE(line.starts_with("Log: ") || line.starts_with("Warning: ") ||
                        std::ranges::any_of(_allowed, [&](auto& text) { return line.contains(text); }))
                << line;
        WallClock::SetSource(_clockBefore);
        Matching::Impl::Client::BestServerRegionDetector::Reset();
        Lib::Localization::LocalizationManager::SetInstance(nullptr);
    }

    static void SetNow(DateTime now) { _ticks = now.Ticks(); }

    void Allow(std::string text) { _allowed.push_back(std::move(text)); }

    bool WasLogged(std::string text)
    {
        Allow(text);
        return std::ranges::any_of(_errors.Lines(), [&](auto& line) { return line.contains(text); });
    }

private:
    static inline std::atomic<std::int64_t> _ticks;
    WallClock::Source _clockBefore = WallClock::SetSource([] { return DateTime(_ticks, TimeKind::Utc); });
    RecordedLog _errors;
    Texts _allowed{"Socket error"};
};

// The veteran with all his services, at a local meta server.
class ServicesTest : public SetClockTest
{
protected:
    static inline const Guid Veteran = Guid::Parse("00000001-0000-4000-8000-000000000001");

    // Few have a websocket: where time passes without waiting, it soon counts as dead, and the next one makes the
    // services ask for all that they may have missed.
    explicit ServicesTest(bool hasSocket = false)
    {
        Lib::Net::Http::TokenData::ClearAll();
        MetaPlayer::UseLocalServer(_server.Port());
        _player.emplace();
        if (!hasSocket)
            _player->Channels.Client()->Dispose();
        _player->StartServices();
    }

    void LogIn(Guid device = Veteran)
    {
        _player->StartLogin(device);
        RunUntil([&] { return Services().IsReady() && _player->IsIdle(); });
        Host().Lines.clear();
    }

    MetaServices& Services() { return *_player->Services; }
    RecordedHost& Host() { return _player->Host; }
    auto& Owned() { return *Services().InventoryScope.State().Inventory; }

    void Forge(std::string request, int status, std::string body, bool wasResent = false)
    {
        _player->Dispatcher->Forge(std::move(request), status, std::move(body), wasResent);
    }

    // Waits for all answers, and until every order has ended. Gives what was recorded since the last call.
    Texts Settle()
    {
        auto isIdle = [&] { return _player->IsIdle(); };
        RunUntil(isIdle);
        while (_player->Services && !_player->Services->Requests.Orders().Value()->UnderWay.empty())
        {
            RunFor(0.1); // it may wait for the login's pause
            RunUntil(isIdle);
        }
        return std::exchange(Host().Lines, {});
    }

    Texts Do(std::string_view command)
    {
        RunCommand(Services(), command);
        return Settle();
    }

    // "Currency ViewLootpoints"
    static std::string RequestsIn(const Texts& lines)
    {
        std::string names;
        for (auto& line : lines)
            if (line.starts_with("request "))
                names += (names.empty() ? "" : " ") + line.substr(8, line.rfind("Request") - 8);
        return names;
    }

    // each in a line after that of the one before
    static testing::AssertionResult Holds(const Texts& lines, const Texts& parts)
    {
        auto line = lines.begin();
        for (auto& part : parts)
        {
            line = std::find_if(line, lines.end(), [&](auto& text) { return text.contains(part); });
            if (line == lines.end())
                return testing::AssertionFailure() << "no " << part << " in " << testing::PrintToString(lines);
            ++line;
        }
        return testing::AssertionSuccess();
    }

    LocalMetaServer _server{"veteran"};
    std::optional<MetaPlayer> _player;
};

}
