#include "local_meta/battles/battles.h"

#include "config/ab/flag_config.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/battle_result.h"
#include "local_meta/rules/inventory.h"
#include "local_meta/rules/leagues.h"
#include "net/meta/protocol/record_json.h"

#include <algorithm>

namespace App::LocalMeta
{

using namespace Lib::Engine;
using namespace Api::Protocol::Message::JsonSerializers;
using Mechanic::FlagConfig;
using Mechanic::Matching::Model::MetaMatchingQueueState;
using Models::BattleData;
using Models::BattleStatus;

// The column `status` holds a BattleStatus, and this one once the battle is over.
static constexpr auto Over = BattleStatus::Unknown;
// for repeated reports and for possible friends
static constexpr std::int64_t BattlesKept = 1000;

static std::int64_t Column(BattleStatus status) { return std::to_underlying(status); }

static Models::PlayerData ViewParticipant(const Account& account, const Ticket& ticket, std::int32_t team)
{
    Models::PlayerData player;
    player.Id = player.Uuid = account.Uuid.ToString();
    if (ticket.Squad)
        player.Squad = {ticket.Squad->ToString(), ticket.Wish.SquadSize};
    player.IsAlive = "true";
    player.LeaguePoints = LadderOf(account, OverallLadder).Points;
    player.Mmr = float(player.LeaguePoints); // bots are chosen to match it
    player.TeamId = team;
    player.MetaData = account.Profile;
    player.Equipment = ViewEquipment(account);
    player.Flags = account.Flags;
    player.IsDeveloper = account.IsDeveloper;
    return player;
}

static std::vector<std::string> SharedBattleFlags(const std::vector<Models::PlayerData>& players)
{
    const auto tags =
        FlagConfig::Tag(std::to_underlying(FlagConfig::Tag::Battle) | std::to_underlying(FlagConfig::Tag::BattleSoft));
    auto flags = Mechanic::FlagConfigsProvider::Instance().FilterByAnyOfTags(players.front().Flags, tags);
    for (auto& player : players)
        std::erase_if(flags, [&](auto& flag) { return std::ranges::count(player.Flags, flag) == 0; });
    return flags;
}

Models::MatchmakingStatusData Battles::StatusOf(Guid player)
{
    const auto battle =
        _services.Database.First("SELECT status, address, id, squad_size FROM seats JOIN battles ON id = battle"
                                 " WHERE account = ? AND result = '' AND status != ?",
                                 {player.ToString(), Column(Over)});
    if (battle && battle->Number(0) == Column(BattleStatus::Started))
        return {MetaMatchingQueueState::Matched, battle->Text(1), battle->Text(2), std::int32_t(battle->Number(3))};
    return {battle || _queue.Has(player) ? MetaMatchingQueueState::InQueue : MetaMatchingQueueState::NotInQueue, "", "",
            0};
}

Battles::State Battles::StateOf(Guid player)
{
    const auto status = StatusOf(player).Status;
    return status == MetaMatchingQueueState::Matched   ? State::InBattle
           : status == MetaMatchingQueueState::InQueue ? State::InQueue
                                                       : State::Ready;
}

BattleData Battles::Form(const std::string& server, const std::string& address, const std::vector<Ticket>& tickets)
{
    auto& database = _services.Database;
    BattleData battle{BattleStatus::Created, Guid::New().ToString(), tickets.front().Wish.GameMode, {}, {}};
    for (std::int32_t team = 0; auto& ticket : tickets)
    {
        for (auto id : ticket.Players)
        {
            auto& player =
                battle.Players.emplace_back(ViewParticipant(_services.Accounts.Find(id).value(), ticket, team));
            database.Run("INSERT INTO seats (battle, account, squad, class) VALUES (?, ?, ?, ?)",
                         {battle.Uuid, player.Uuid, player.Squad ? player.Squad->Uuid : "",
                          player.Equipment->Class ? player.Equipment->Class->ConfigMetaId : ""});
        }
        ++team;
    }
    battle.Flags = SharedBattleFlags(battle.Players);

    database.Run(
        "INSERT INTO battles (id, server, address, status, squad_size, record) VALUES (?, ?, ?, ?, ?, ?)",
        {battle.Uuid, server, address, Column(battle.Status), tickets.front().Wish.SquadSize, TextOfRecord(battle)});
    for (auto& old :
         database.Run("DELETE FROM battles WHERE status = ? AND number <= last_insert_rowid() - ? RETURNING id",
                      {Column(Over), BattlesKept}))
        database.Run("DELETE FROM seats WHERE battle = ?", {old.Text(0)});
    return battle;
}

BattleData Battles::Get(const std::string& id)
{
    const auto row = _services.Database.First("SELECT record, status FROM battles WHERE id = ?", {id});
    if (!row)
        throw Refusal("There is no such battle.");
    auto battle = ReadRecord<BattleData>(ParseJson(row->Text(0)));
    battle.Status = BattleStatus(row->Number(1));
    return battle;
}

std::optional<BattleData> Battles::FindUnfinishedOf(const std::string& server)
{
    return _services.Database.First("SELECT id FROM battles WHERE server = ? AND status > ?", {server, Column(Over)})
        .transform([&](auto&& row) { return Get(row.Text(0)); });
}

std::vector<Battles::Seat> Battles::UnfinishedSeatsOf(const std::string& id)
{
    std::vector<Seat> seats;
    for (auto& row : _services.Database.Run("SELECT account, squad FROM seats WHERE battle = ? AND result = ''", {id}))
        seats.push_back({Guid::Parse(row.Text(0)), Guid::TryParse(row.Text(1))});
    return seats;
}

void Battles::Start(const std::string& id)
{
    // not even a void one is refused: its server would report the start again and again
    if (Get(id).Status != BattleStatus::Created)
        return;
    _services.Database.Run("UPDATE battles SET status = ? WHERE id = ?", {Column(BattleStatus::Started), id});
    for (auto& seat : UnfinishedSeatsOf(id))
    {
        Started.Raise(seat, StatusOf(seat.Player));
        StateChanged.Raise(seat.Player);
    }
}

Models::PlayerFinishResult Battles::FinishPlayer(const std::string& id, const Calls::BattlePlayerFinishRequest& request)
{
    const auto player = Guid::TryParse(request.PlayerUuid).value_or(Guid());
    const auto seat = _services.Database.First("SELECT result, squad_size, class FROM seats JOIN battles ON id = battle"
                                               " WHERE battle = ? AND account = ?",
                                               {id, player.ToString()});
    if (seat && !seat->Text(0).empty())
        return ReadRecord<Models::PlayerFinishResult>(ParseJson(seat->Text(0)));
    if (!seat)
        throw Refusal("He isn't in such a battle.");

    Models::PlayerFinishResult result;
    _services.Accounts.Change(player, [&](Account& account) {
        result = FinishBattle(account, {std::int32_t(seat->Number(1)), seat->Text(2)}, request);
    });
    _services.Database.Run("UPDATE seats SET result = ? WHERE battle = ? AND account = ?",
                           {TextOfRecord(result), id, player.ToString()});
    StateChanged.Raise(player);
    return result;
}

void Battles::Finish(const std::string& id)
{
    const auto status = Get(id).Status;
    if (status == Over)
        return;
    _services.Database.Run("UPDATE battles SET status = ? WHERE id = ?", {Column(Over), id});
    const auto seats = UnfinishedSeatsOf(id);
    if (status == BattleStatus::Created)
        _services.Database.Run("DELETE FROM seats WHERE battle = ?", {id});
    for (auto& seat : seats)
    {
        if (status == BattleStatus::Created)
            Dismissed.Raise(seat);
        StateChanged.Raise(seat.Player);
    }
}

}
