/*
 * Picks a maker of bots whose points lie nearest to a target. GetNearestBotGenerator goes through
 * the bank once, using Difference as the distance, gathers the ties and draws one of them. The
 * Describe methods tell the type system which fields make up the bank.
 */
#include "config/battle_rules/bots_bank_config.h"

#include "config/ab/ab_config.h"
#include "config/bots/bot_generator_config.h"
#include "engine/base/error.h"
#include "engine/base/random.h"
#include "engine/describe/type_builder.h"

#include <cmath>

namespace Mechanic::Battle::Impl::Shared::Configs
{

double BotBankElement::Difference(double points) const { return std::abs(static_cast<double>(FamePoint) - points); }

const BotBankElement& BotsBankConfig::GetNearestBotGenerator(double targetPoints) const
{
    // The elements gathered here are equally far from the target, so comparing with the first is
    // enough. With points 100, 200, 300 and the target 250, 100 enters at distance 150, 200 clears
    // it out at 50, and 300 joins at 50; the draw is between 200 and 300.
    std::vector<const BotBankElement*> nearest;
    for (auto& element : BotBank)
    {
        if (!nearest.empty() && element.Difference(targetPoints) > nearest[0]->Difference(targetPoints))
            continue;
        if (!nearest.empty() && element.Difference(targetPoints) < nearest[0]->Difference(targetPoints))
            nearest.clear();
        nearest.push_back(&element);
    }
    // The first element is taken whatever its distance, so just an empty bank ends up here.
    if (nearest.empty())
        throw Lib::Engine::InvalidOperationError("The bots bank is empty");
    // The index must stay below size(), so this counts on Int leaving out its upper bound. The
    // result refers into BotBank and lasts as long as the bank is unchanged.
    return *nearest[static_cast<std::size_t>(Lib::Engine::Random::Int(0, static_cast<int>(nearest.size())))];
}

void BotBankElement::Describe(Lib::Engine::TypeBuilder<BotBankElement>& type)
{
    type.Define({
        FIELD(FamePoint, .Tooltip = "Either average player League Points or average player MMR (for Classes v2 "
                                    "experiment)"),
        FIELD(BotGeneratorConfig),
    });
}

void BotsBankConfig::Describe(Lib::Engine::TypeBuilder<BotsBankConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(_botHonorCurveFactor),
        FIELD(_botHonorVariation),
        FIELD(BotBank),
        FIELD(_contentAttribute),
    });
}

}
