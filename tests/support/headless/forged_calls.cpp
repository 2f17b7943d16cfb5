/*
 * Produces encoded battle calls whose fields are often senseless, and spoils some of the bytes
 * afterwards. NextBurst asks NextCall for each message, NextCall fills it through NextInput,
 * NextNumber and NextDirection, and Damage works on the encoded result. All of them draw from one
 * random stream, so an added, dropped or reordered draw changes everything that follows for the
 * same seed.
 */
#include "tests/support/headless/forged_calls.h"

#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/message_union.h"

#include <limits>

namespace Headless
{

using namespace Api::Protocol::Message;
using namespace Calls;
using Lib::Net::Payload;
using Mechanic::Battle::Impl::Shared::Component::Commands::CommandsCall;
using Button = Mechanic::Inventory::Model::AbilityActionEnum;
using ButtonEvent = Mechanic::Inventory::Model::AbilityActionEventEnum;

std::vector<Payload> ForgedCalls::NextBurst()
{
    // The flood: one call is encoded once and copied a hundred times.
    if (OneIn(100))
        return std::vector(100, CALLS.Write(std::make_shared<BattleInvalidateCall>().get()));

    std::vector<Payload> burst;
    // The upper bound of Next is exclusive, as OneOf needs for its index, so a burst has 1 to 5
    // calls. The reference to a call holds only until the next emplace_back.
    for (int count = _random.Next(1, 6); count > 0; --count)
        if (auto& call = burst.emplace_back(CALLS.Write(NextCall().get())); OneIn(8))
            Damage(call);
    return burst;
}

SharedCall ForgedCalls::NextCall()
{
    // Draws 0 to 15. Six values have a case of their own, so 10 of 16 calls carry input.
    switch (_random.Next(0, 16))
    {
    case 0:
        return std::make_shared<BattleSelectPositionCall>(NextNumber());
    case 1:
        return std::make_shared<BattleConfirmPositionCall>();
    case 2:
        return std::make_shared<BattleCollectLootCall>(std::uint32_t(NextNumber()));
    case 3: // loot that lies somewhere on the map
        return std::make_shared<BattleCollectLootCall>(std::uint32_t(_random.Next(1, 3000)));
    case 4:
        return std::make_shared<BattleScrollSpectatorCall>(ScrollDirection(NextNumber()));
    case 5:
        // The type is spelled out because the elements differ in theirs. The nullptr is encoded
        // like the rest.
        return OneOf<SharedCall>({std::make_shared<BattleInvalidateCall>(), std::make_shared<BattleSettingsCall>(),
                                  std::make_shared<BattleStartPositionsCall>(),
                                  std::make_shared<MatchingInvalidateCall>(), nullptr});
    default:
        return std::make_shared<CommandsCall>(NextInput());
    }
}

ForgedCalls::Input ForgedCalls::NextInput()
{
    // mostly in order, or the buffer would drop nearly all of it
    Input input;
    // A forged number leaves _frame alone, so the proper sequence goes on afterwards without a
    // gap.
    input.Frame = OneIn(20) ? NextNumber() : ++_frame;
    input.MoveDirection = NextDirection();
    const int events = OneIn(50) ? OneOf({500, 1000}) : _random.Next(0, 4);
    // Unless forged, a button is 0 to 7 and its event 0, 10, 20 or 30.
    for (int i = 0; i < events; ++i)
        input.FiredAbilities.push_back({Button(OneIn(8) ? NextNumber() : _random.Next(0, 8)),
                                        OneIn(4) ? std::nullopt : std::optional(NextDirection()),
                                        ButtonEvent(OneIn(8) ? NextNumber() : 10 * _random.Next(0, 4))});
    if (OneIn(4))
        input.FiredConsumables.push_back({std::uint16_t(NextNumber())});
    return input;
}

std::int32_t ForgedCalls::NextNumber()
{
    using Limits = std::numeric_limits<std::int32_t>;
    // The whole list is built before the choice, so each call takes three draws, whichever number
    // is returned.
    return OneOf({Limits::min(), Limits::min() + 1, Limits::max(), Limits::max() - 1, -1, 0, 1, _random.Next(0, 50),
                  _random.Next()});
}

Lib::Engine::Vector2 ForgedCalls::NextDirection()
{
    using Limits = std::numeric_limits<float>;
    // Drawn for each axis by itself, so one may be NaN while the other is ordinary.
    auto coordinate = [&] {
        if (!OneIn(3))
            return float(_random.NextDouble() * 2 - 1);
        return OneOf(
            {1e38f, -1e38f, 1e19f, 5000.f, 0.f, 1e-30f, Limits::denorm_min(), Limits::quiet_NaN(), Limits::infinity()});
    };
    return {coordinate(), coordinate()};
}

void ForgedCalls::Damage(Payload& call)
{
    // The size is the divisor, so the call must have at least one byte. With 0 flips it may stay
    // intact.
    for (int flips = _random.Next(0, 4); flips > 0; --flips)
        call[std::size_t(_random.Next()) % call.size()] ^= std::uint8_t(1 << _random.Next(0, 8));
    // Leaves 0 to size - 1 bytes. It has to follow the flips, which couldn't pick a byte from an
    // empty call.
    if (OneIn(2))
        call.resize(std::size_t(_random.Next()) % call.size());
}

}
