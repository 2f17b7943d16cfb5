#pragma once

#include "engine/base/random.h"
#include "engine/base/wall_clock.h"
#include "local_meta/refusal.h"
#include "local_meta/register_types.h"
#include "local_meta/rules/accounts.h"
#include "local_meta/rules/battle_result.h"
#include "net/meta/protocol/record_json.h"
#include "tests/support/game_content_test.h"

namespace App::LocalMeta
{

// The game's content and a calendar that stands still, at first at noon on the first day of a lap, a Monday.
class RulesTest : public GameContentTest
{
protected:
    RulesTest()
    {
        RegisterLocalMetaTypes(Lib::Engine::Types());
        Lib::Engine::Random::Reseed(1);
        _now = {2024, 1, 29, 12, 0, 0, Lib::Engine::TimeKind::Utc};
    }

    ~RulesTest() override { Lib::Engine::WallClock::SetSource(_before); }

    static void PassHours(double hours) { _now += Lib::Engine::TimeSpan::FromHours(hours); }

    template <class T>
    static std::string Json(const T& record)
    {
        return WriteJson(Api::Protocol::Message::JsonSerializers::WriteRecord(record),
                         Lib::Engine::JsonLayout::Compact);
    }

    // as the database does between two requests
    static Account Stored(const Account& account)
    {
        return Api::Protocol::Message::JsonSerializers::ReadRecord<Account>(Lib::Engine::ParseJson(Json(account)));
    }

    // He has his class as 1, and wears iron as 2 (head), 3 (body) and 4 (legs).
    static Account NewBarbarian()
    {
        auto account = NewAccount("");
        CatchUp(account);
        FinishRegistration(account, "melee", {"Olaf", Mechanic::Battle::Model::BattleViewType::PlayerType::PlayerMale});
        return account;
    }

    static Models::PlayerFinishResult Fight(Account& account, std::uint32_t place, int squadSize = 1,
                                            std::vector<Configs::BattlePassEventModel> events = {})
    {
        return FinishBattle(account, {squadSize, "melee"}, {"", "", place, std::move(events)});
    }

private:
    static inline Lib::Engine::DateTime _now;
    Lib::Engine::WallClock::Source _before = Lib::Engine::WallClock::SetSource([] { return _now; });
};

}
