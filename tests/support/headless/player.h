#pragma once

#include "battle/foundation/model/battle_player_finish_data.h"
#include "battle/foundation/replication/player_battle_handler.h"
#include "engine/base/random.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/protocol/deploy_settings.h"
#include "net/battle/protocol/events/base_event.h"
#include "tests/support/headless/match_view.h"

#include <deque>
#include <functional>
#include <memory>
#include <optional>

namespace Headless
{

// Plays as a client would, without a screen and with little wit: picks a start, leaves the astral world, makes for the
// safe circle, takes the loot and attacks whatever he meets on the way. He knows only what the server tells him, and
// nothing of the map.
class Player
{
public:
    using Send = std::function<void(const Api::Protocol::Message::SharedCall& call)>;
    using Result = Mechanic::Battle::Model::BattlePlayerFinishData;

    enum class Phase
    {
        Waiting,
        Choosing,
        Fighting,
        Finished
    };

    Player(Send send, std::int64_t seed) : _send(std::move(send)), _random(seed) {}

    // whenever a connection has been made
    void AskForState();
    void Hear(const Api::Protocol::Message::Events::IBaseEvent& event);
    // once in a tick of the server
    void Play();

    // What he knows, in a line.
    std::string Describe() const;

    Phase CurrentPhase() const { return _phase; }
    const MatchView& View() const { return *_view; }
    int DecodingFailures() const { return _earlierFailures + _view->Failures; }

    // one for each match, with its reward
    std::vector<Result> Results;

    // He only walks, and stays in the astral world for as long as he may.
    bool IsPeaceful = false;

private:
    using Input = Mechanic::Battle::Impl::Shared::Component::Commands::CommandsSnapshot;

    void HearState(Mechanic::Battle::PlayerBattleState state);
    void BeginMatch(Phase phase);
    void Choose();
    Input Decide(const Sight& self);
    Vector2 WayTo(const Sight& self, Vector2 goal);
    void Attack(Input& input, Vector2 way);
    void SendInput(Input input);

    // The nearest within reach; 0 for none.
    std::uint32_t FindNearest(const Sight& self, float reach, const std::function<bool(const Sight&)>& fits) const;

    const Send _send;
    Lib::Engine::RandomStream _random;

    Phase _phase = Phase::Waiting;
    std::optional<Mechanic::Deploy::Model::DeploySettings> _offer;
    std::unique_ptr<MatchView> _view = std::make_unique<MatchView>();
    int _earlierFailures = 0;

    int _ticksInPhase = 0;
    std::int32_t _frame = 0;
    std::deque<Api::Protocol::Message::SharedCall> _lastInputs;

    std::vector<std::uint32_t> _triedLoot;
    Vector2 _placeASecondAgo{};
    Vector2 _detour{};
    int _detourTicks = 0;
};

}
