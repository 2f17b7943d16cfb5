/*
 * Evaluates the formulas that say what a goal is worth, and logs them as an indented tree. Inner
 * nodes ask their parts on each call; the leaves lead to shared assets, whose raw answers are kept
 * in the context until it is set up for the next bot. Results pass through NormalizedUtility, so
 * they are clamped to 0..1 at each step and not just at the end. The concrete list types are known
 * only here, which is why RegisterFormulas stands here too.
 */
#include "bots/goals/considerations.h"

#include "bots/debugging/bot_debug_state.h"
#include "core/math/vector_extension.h"
#include "engine/base/checked.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Server::Bots
{

using Debugger::BotDebugLogger;
using Lib::Engine::Deref;

static void LogLine(std::string_view name, NormalizedUtility utility, BotDebugLogger& logger)
{
    logger.Log(Lib::Engine::Format("{0} = {1:0.###}", name, utility.Value()), utility.Value());
}

NormalizedUtility ABotConsideration::GetUtility(BotUtilityContext& context) const
{
    // A linear search by address: two assets of the same type with different settings are two
    // questions.
    for (auto& [consideration, utility] : context.CurrentFrameConsiderationsUtility)
        if (consideration == this)
            return utility;
    // CalculateUtility finishes before the entry is added, and it can't reach the list itself,
    // since it gets a plain BotContext.
    return context.CurrentFrameConsiderationsUtility.emplace_back(this, CalculateUtility(context)).second;
}

NormalizedUtility ABotConsiderationCurved::GetUtility(BotUtilityContext& context) const
{
    // The list keeps the value before the curve; the curve is applied anew at each call.
    return _curve.Evaluate(ABotConsideration::GetUtility(context).Value());
}

NormalizedUtility Consider::GetUtility(BotUtilityContext& context) const { return Deref(Asset).GetUtility(context); }

void Consider::LogConsideration(BotUtilityContext& context, BotDebugLogger& logger) const
{
    // Shows the value after the curve, as the formula sees it.
    LogLine(Deref(Asset).Name(), GetUtility(context), logger);
}

void ConstConsideration::LogConsideration(BotUtilityContext& context, BotDebugLogger& logger) const
{
    LogLine("Const", GetUtility(context), logger);
}

NormalizedUtility OneMinusConsideration::GetUtility(BotUtilityContext& context) const
{
    // 0.25 becomes 0.75. The node's own result isn't remembered, but assets below it are.
    return 1 - Deref(_consideration.get()).GetUtility(context);
}

void OneMinusConsideration::LogConsideration(BotUtilityContext& context, BotDebugLogger& logger) const
{
    LogLine("OneMinus", GetUtility(context), logger);
    logger.AddIndent();
    _consideration->LogConsideration(context, logger);
    logger.RemoveIndent();
}

void BotListConsideration::LogConsideration(BotUtilityContext& context, BotDebugLogger& logger) const
{
    LogLine(GetName(), GetUtility(context), logger);
    logger.AddIndent();
    // Walks all parts, even those that a Multiply skipped; such a leaf is calculated now, for the
    // log.
    for (auto& part : Considerations)
        part->LogConsideration(context, logger);
    logger.RemoveIndent();
}

static NormalizedUtility SumOf(const BotListConsideration& list, BotUtilityContext& context)
{
    NormalizedUtility sum = 0;
    // Clamped after each addition: 0.7 + 0.6 gives 1, and further parts change nothing, as none is
    // negative.
    for (auto& part : list.Considerations)
        sum = sum + part->GetUtility(context);
    return sum;
}

struct SumConsideration final : BotListConsideration
{
    std::string_view GetName() const override { return "Sum"; }

    NormalizedUtility GetUtility(BotUtilityContext& context) const override { return SumOf(*this, context); }

    static void Describe(TypeBuilder<SumConsideration>& type) { type.Define<BotListConsideration>({}); }
};

struct MaxConsideration final : BotListConsideration
{
    std::string_view GetName() const override { return "Max"; }

    NormalizedUtility GetUtility(BotUtilityContext& context) const override
    {
        // 0 is also the answer of an empty list.
        NormalizedUtility most = 0;
        for (auto& part : Considerations)
            most = std::max(most, part->GetUtility(context));
        return most;
    }

    static void Describe(TypeBuilder<MaxConsideration>& type) { type.Define<BotListConsideration>({}); }
};

// The sum is clamped first: of two parts it is never more than a half.
struct AverageConsideration final : BotListConsideration
{
    std::string_view GetName() const override { return "Average"; }

    NormalizedUtility GetUtility(BotUtilityContext& context) const override
    {
        // 0.8 and 0.6 give 1 / 2 = 0.5, not 0.7, while 0.3 and 0.5 give the true mean 0.4. An
        // empty list would divide 0 by 0, which is no number and so counts as 1; CheckFormula
        // reports such lists.
        return SumOf(*this, context).Value() / float(Considerations.size());
    }

    static void Describe(TypeBuilder<AverageConsideration>& type) { type.Define<BotListConsideration>({}); }
};

struct MultiplyConsideration final : BotListConsideration
{
    std::string_view GetName() const override { return "Multiply"; }

    NormalizedUtility GetUtility(BotUtilityContext& context) const override
    {
        // An empty list gives 1.
        NormalizedUtility product = 1;
        for (auto& part : Considerations)
        {
            product = product * part->GetUtility(context);
            // Spares the calculation of the remaining parts, so cheap conditions that often fail
            // are best put first. Returning exactly 0 matters as well: ChooseGoal compares with 0,
            // and a tiny remainder would let a goal or a group through.
            if (Lib::Engine::Mathematics::VectorExtension::IsApproximatelyZero(product.Value()))
                return 0;
        }
        return product;
    }

    static void Describe(TypeBuilder<MultiplyConsideration>& type) { type.Define<BotListConsideration>({}); }
};

void ABotConsideration::Describe(TypeBuilder<ABotConsideration>& type) { type.Define<Asset>({}); }

void ABotConsiderationCurved::Describe(TypeBuilder<ABotConsiderationCurved>& type)
{
    type.Define<ABotConsideration>({FIELD(_curve)});
}

void Consider::Describe(TypeBuilder<Consider>& type) { type.Define<IBotConsideration>({FIELD(Asset)}); }

void ConstConsideration::Describe(TypeBuilder<ConstConsideration>& type)
{
    type.Define<IBotConsideration>({FIELD(_utility)});
}

void OneMinusConsideration::Describe(TypeBuilder<OneMinusConsideration>& type)
{
    type.Define<IBotConsideration>({FIELD(_consideration)});
}

void BotListConsideration::Describe(TypeBuilder<BotListConsideration>& type)
{
    type.Define<IBotConsideration>({FIELD(Considerations)});
}

// A new kind of formula node needs its line here; bases stand before the types derived from them.
void RegisterFormulas(Lib::Engine::TypeTable& types)
{
    types.Add<ABotConsideration>();
    types.Add<ABotConsiderationCurved>();
    types.Add<Consider>();
    types.Add<ConstConsideration>();
    types.Add<OneMinusConsideration>();
    types.Add<BotListConsideration>();
    types.Add<SumConsideration>();
    types.Add<MaxConsideration>();
    types.Add<AverageConsideration>();
    types.Add<MultiplyConsideration>();
}

}
