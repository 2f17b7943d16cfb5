/*
 * Wraps the finish data of one player as an event. The union makes it empty for the codec to fill,
 * while a sender moves the data in.
 */
#pragma once

#include "battle/foundation/model/battle_player_finish_data.h"
#include "net/battle/protocol/events/base_event.h"

#include <utility>

namespace Api::Protocol::Message::Events
{

struct BattleResultEvent final : IBaseEvent
{
    Mechanic::Battle::Model::BattlePlayerFinishData PlayerFinishData;

    BattleResultEvent() = default;
    explicit BattleResultEvent(Mechanic::Battle::Model::BattlePlayerFinishData playerFinishData)
        : PlayerFinishData(std::move(playerFinishData))
    {}

    static void Describe(Lib::Engine::TypeBuilder<BattleResultEvent>& type);
};

}
