/*
 * Plays a match by itself from the events it hears. Hear feeds packets to the view and moves the
 * phase from waiting through choosing and fighting to finished; Play, called once a tick, acts on
 * the phase. While choosing he picks and confirms a start. While fighting, Decide reads the view
 * and builds an input, with WayTo for the direction and Attack for the buttons, and SendInput
 * numbers and sends it. Choices come from the seeded random stream.
 */
#include "tests/support/headless/player.h"

#include "engine/base/format.h"
#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/events/deployment_events.h"
#include "net/battle/protocol/events/result_events.h"
#include "net/battle/protocol/events/state_events.h"
#include "net/battle/protocol/events/world_events.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Headless
{

using namespace Api::Protocol::Message::Calls;
using namespace Api::Protocol::Message::Events;
using Lib::Engine::Format;
using Mechanic::Battle::PlayerBattleState;
using Mechanic::Battle::Impl::Shared::Component::Commands::CommandsCall;
using Button = Mechanic::Inventory::Model::AbilityActionEnum;
using ButtonEvent = Mechanic::Inventory::Model::AbilityActionEventEnum;
using Kind = Sight::Kind;

// Play counts ticks, not time, so every duration below holds only at this rate.
static constexpr int TicksPerSecond = 15;
static constexpr float FightingReach = 9;
static constexpr float LootingReach = 8;
static constexpr float ArmsLength = 1.2f;

void Player::AskForState() { _send(std::make_shared<BattleInvalidateCall>()); }

void Player::Hear(const IBaseEvent& event)
{
    // Events of other types are ignored. A result without a reward leaves the phase alone, since
    // the exchange is then never reached.
    if (auto* snapshot = dynamic_cast<const SnapshotAndSchemasEvent*>(&event))
        _view->ReadSnapshot(snapshot->Payload.value(), snapshot->Frame);
    else if (auto* schemas = dynamic_cast<const NewSchemasEvent*>(&event))
        _view->ReadSchemas(schemas->Payload.value());
    else if (auto* reliable = dynamic_cast<const ReliableEvents*>(&event))
        _view->ReadReliableEvents(reliable->Payload.value());
    else if (auto* important = dynamic_cast<const ImportantEvents*>(&event))
        _view->ReadImportantEvents(important->Payload.value());
    else if (auto* offer = dynamic_cast<const BattleDeploySettingsEvent*>(&event))
        _offer = offer->DeploySettings;
    else if (auto* state = dynamic_cast<const BattleStateEvent*>(&event))
        HearState(state->State);
    else if (auto* result = dynamic_cast<const BattleResultEvent*>(&event))
    {
        // who comes back hears it again, or before its reward
        if (result->PlayerFinishData.Reward && std::exchange(_phase, Phase::Finished) != Phase::Finished)
            Results.push_back(result->PlayerFinishData);
    }
}

void Player::HearState(PlayerBattleState state)
{
    // Offer and phase are dropped together, so Choosing always has an offer to choose from.
    if (state == PlayerBattleState::None)
    {
        _offer.reset();
        BeginMatch(Phase::Waiting);
    }
    // without an offer the battle is still to come
    else if (state == PlayerBattleState::Deployment && _offer)
        BeginMatch(Phase::Choosing);
    else if (state == PlayerBattleState::Active && _phase < Phase::Fighting)
    {
        // Rests on the order of the Phase values: a repeated Active doesn't restart the clock, and
        // a finished match isn't reopened. The view is kept, with all it has read so far.
        _phase = Phase::Fighting;
        _ticksInPhase = 0;
    }
}

void Player::BeginMatch(Phase phase)
{
    _phase = phase;
    _ticksInPhase = 0;
    // Must come before the view is replaced, as the sum includes the old view's count: 2 earlier
    // and 3 in the view make 5, and the new view starts at 0.
    _earlierFailures = DecodingFailures();
    _view = std::make_unique<MatchView>();
    _triedLoot.clear();
}

void Player::Play()
{
    // Raised first, so the first Play of a phase sees 1.
    ++_ticksInPhase;
    // Nothing is sent before a snapshot has shown him to himself. Dead, he goes on sending empty
    // inputs, so the frame numbers continue.
    if (_phase == Phase::Choosing)
        Choose();
    else if (auto* self = _view->Self(); self && _phase == Phase::Fighting)
        SendInput(self->Health > 0 ? Decide(*self) : Input());
}

void Player::Choose()
{
    // He picks on the first tick and confirms on the fifteenth. Another Deployment state resets
    // the count, and he picks again.
    if (_ticksInPhase == 1)
    {
        auto& places = _offer->StartPositionIdToInfo.value();
        auto choice = std::size_t(_random.Next()) % places.Count();
        _send(std::make_shared<BattleSettingsCall>());
        _send(std::make_shared<BattleSelectPositionCall>(places.EntryAt(choice).Key));
    }
    else if (_ticksInPhase == TicksPerSecond)
        _send(std::make_shared<BattleConfirmPositionCall>());
}

// The reach shrinks to the best distance so far: from 8 to 5, say, after which only something
// nearer than 5 counts. Of two equally near, the first stays. He is among the sights himself, so
// the test passed in must turn him down.
std::uint32_t Player::FindNearest(const Sight& self, float reach, const std::function<bool(const Sight&)>& fits) const
{
    std::uint32_t nearest = 0;
    for (auto& [identity, sight] : _view->Sights)
        if (float distance = glm::distance(self.Position, sight.Position);
            distance < reach && fits(sight) && std::ranges::count(_triedLoot, identity) == 0)
            std::tie(nearest, reach) = std::pair(identity, distance);
    return nearest;
}

Player::Input Player::Decide(const Sight& self)
{
    auto& zone = _view->Zone;
    // With nothing found the identity is 0, and the lookup gives null.
    auto* enemy = _view->Sights.Find(FindNearest(self, FightingReach, [&](const Sight& other) {
        return other.Health > 0 &&
               (other.What == Kind::Actor || (other.What == Kind::Fighter && other.Team != self.Team));
    }));
    auto lootId = FindNearest(self, LootingReach, [](const Sight& other) { return other.What == Kind::Loot; });
    auto* loot = _view->Sights.Find(lootId);

    auto goal = zone.NextPosition;
    if (!self.IsAstral && !zone.Contains(self.Position))
        goal = enemy ? enemy->Position : loot ? loot->Position : goal;

    Input input;
    input.MoveDirection = WayTo(self, goal);
    // A peaceful player ends here, with a direction but no abilities and no loot.
    if (IsPeaceful)
        return input;
    // From tick 46 of the phase, and again in each input until a record shows that he has left.
    if (self.IsAstral && _ticksInPhase > 3 * TicksPerSecond)
        input.FiredAbilities.push_back({Button::ExitAstralWorld, {}, ButtonEvent::Released});
    if (!self.IsAstral && enemy)
        Attack(input, enemy->Position - self.Position);

    // also when something is in the way: then he gives it up
    if (loot && !self.IsAstral && (glm::distance(self.Position, loot->Position) < ArmsLength || _detourTicks > 0))
    {
        // Noted as tried at once, whether or not he gets it, so he asks for each item once in a
        // match and then turns to another.
        _send(std::make_shared<BattleCollectLootCall>(lootId));
        _triedLoot.push_back(lootId);
    }
    return input;
}

// Straight, but for a while to one side when he doesn't get on.
Vector2 Player::WayTo(const Sight& self, Vector2 goal)
{
    auto way = goal - self.Position;
    // Within 0.6 he stands still, which also keeps a zero vector out of normalize.
    if (glm::length(way) < ArmsLength / 2)
        return {};
    way = glm::normalize(way);

    // The place is exchanged only on every fifteenth frame, because && stops before it on the
    // others. Less than 1 of progress since then means that he is stuck.
    if (_frame % TicksPerSecond == 0 &&
        glm::distance(std::exchange(_placeASecondAgo, self.Position), self.Position) < 1)
    {
        // Sideways, left or right by chance, and a little back: for a way of (1, 0) that is (-0.3,
        // 1) or (-0.3, -1) before it is normalized.
        _detour = glm::normalize(Vector2(-way.y, way.x) * (_random.Next(0, 2) ? 1.f : -1.f) - 0.3f * way);
        // 7 to 44 ticks.
        _detourTicks = _random.Next(TicksPerSecond / 2, 3 * TicksPerSecond);
    }
    // The count falls only while it is positive, so 7 gives seven inputs of detour, this one
    // included.
    return _detourTicks > 0 && _detourTicks-- ? _detour : way;
}

// Holds a button for a second, then the next: mostly the weapon.
void Player::Attack(Input& input, Vector2 way)
{
    constexpr Button buttons[] = {Button::Attack, Button::Skill1, Button::Attack, Button::Skill2,
                                  Button::Attack, Button::Skill3, Button::Attack, Button::Maneuver};
    // Frames 0 to 14 give the first button, 15 to 29 the second, and after eight buttons it starts
    // over.
    auto button = buttons[std::size_t(_frame / TicksPerSecond) % std::size(buttons)];
    // True on the last frame of each button's turn: 14, 29, 44.
    bool letsGo = _frame % TicksPerSecond == TicksPerSecond - 1;
    // The enemy is nearer than FightingReach, so the aim is shorter than 1: half the reach gives
    // 0.5.
    input.FiredAbilities.push_back(
        {button, way / FightingReach, letsGo ? ButtonEvent::Released : ButtonEvent::Pressed});
}

// Each frame goes out three times, since some get lost.
void Player::SendInput(Input input)
{
    // The frame rises only here and isn't reset between matches. Decide has therefore worked with
    // the number of the previous input.
    input.Frame = ++_frame;
    _lastInputs.push_back(std::make_shared<CommandsCall>(std::move(input)));
    // Keeps the last three, sent oldest first: frame 10 goes out along with 8 and 9, then again
    // with 11 and with 12.
    if (_lastInputs.size() > 3)
        _lastInputs.pop_front();
    for (auto& call : _lastInputs)
        _send(call);
}

std::string Player::Describe() const
{
    auto* self = _view->Self();
    if (_phase == Phase::Choosing)
        return Format("chooses among {0} starts", _offer->StartPositionIdToInfo->Count());
    // Past this point he is fighting and has a sight of himself. A finished player also waits for
    // a match.
    if (_phase != Phase::Fighting || !self)
        return _phase == Phase::Fighting ? "waits for a snapshot" : "waits for a match";

    auto count = [&](Kind kind) {
        return std::ranges::count(_view->Sights, kind, [](auto& entry) { return entry.Value.What; });
    };
    // The first that applies is told, so someone knocked down is described as such even if he has
    // health left.
    auto condition = self->IsAstral        ? std::string("in the astral world")
                     : self->IsKnockedDown ? std::string("knocked down")
                     : self->Health > 0    ? Format("health {0}", self->Health)
                                           : std::string("dead");
    return Format("at ({0}, {1}), {2}; sees {3} fighters, {4} actors, {5} items; {6} alive, safe radius {7}",
                  std::lround(self->Position.x), std::lround(self->Position.y), condition, count(Kind::Fighter),
                  count(Kind::Actor), count(Kind::Loot), _view->PlayersAlive, std::lround(_view->Zone.CurrentRadius));
}

}
