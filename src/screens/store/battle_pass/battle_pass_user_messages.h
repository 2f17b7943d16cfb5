#pragma once

#include "engine/loop/fiber.h"

// What the pass tells a player who returns to the main screen.

namespace App::Client::Meta::Views::BattlePass
{

// Last season's rewards that he had not taken: the server has given them to him. Shown once.
struct AutoClaimLastSeasonRewardsUserMessage
{
    static constexpr const char* AUTOCLAIM_MESSAGE_TITLE = "battle_pass.autoclaimed_rewards.title";
    static constexpr const char* AUTOCLAIM_MESSAGE_TEXT = "battle_pass.autoclaimed_rewards.text";

    static Lib::Engine::Fiber TryShow();
};

// The elite pass is offered after the first battle of a run.
struct PurchaseScreenUserMessage
{
    static constexpr const char* PURCHASE_AUTO_OPEN_REASON = "AutoOpen";

    static bool NeedToShow();
    static Lib::Engine::Fiber TryShow();
};

}
