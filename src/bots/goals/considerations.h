/*
 * Declares the two halves of a utility formula: the nodes, which belong to one goal or preset
 * group, and the consideration assets, which they share. A Consider node joins the halves by
 * asking its asset. The asset remembers its answer in the context, and subclasses supply just the
 * calculation.
 */
#pragma once

#include "bots/goals/bot_utility_context.h"
#include "config/bots/i_bot_consideration.h"
#include "engine/assets/asset.h"
#include "engine/base/curve.h"

#include <memory>
#include <string_view>
#include <vector>

// What a goal is worth is a formula that stands in the goal. Its leaves are assets, which goals share.
namespace Mechanic::Battle::Impl::Server::Bots
{

using Lib::Engine::TypeBuilder;

// One question about a bot's situation. It is calculated once per choice.
class ABotConsideration : public Lib::Engine::Asset
{
public:
    // Overrides should go through this base version, as the curved one does, or the answer is
    // calculated again at each question.
    virtual NormalizedUtility GetUtility(BotUtilityContext& context) const;

    // the member that it divides by, if that is 0; else empty
    virtual std::string_view FindZeroDivisor() const { return {}; }

    static void Describe(TypeBuilder<ABotConsideration>& type);

protected:
    // Must depend on nothing but the asset's own fields and the context, because the first answer
    // serves all goals weighed for the bot.
    virtual NormalizedUtility CalculateUtility(const BotContext& context) const = 0;
};

class ABotConsiderationCurved : public ABotConsideration
{
public:
    Lib::Engine::Curve _curve{{{0, 0, 1, 1}, {1, 1, 1, 1}}};

    NormalizedUtility GetUtility(BotUtilityContext& context) const override;

    static void Describe(TypeBuilder<ABotConsiderationCurved>& type);
};

// A leaf of a formula.
struct Consider final : IBotConsideration
{
    // Not owned; CheckFormula reports a leaf that has none.
    ABotConsideration* Asset = nullptr;

    NormalizedUtility GetUtility(BotUtilityContext& context) const override;
    void LogConsideration(BotUtilityContext& context, Debugger::BotDebugLogger& logger) const override;

    static void Describe(TypeBuilder<Consider>& type);
};

struct ConstConsideration final : IBotConsideration
{
    // Clamped when it is read: 1.5 counts as 1.
    float _utility = 1;

    NormalizedUtility GetUtility(BotUtilityContext&) const override { return _utility; }
    void LogConsideration(BotUtilityContext& context, Debugger::BotDebugLogger& logger) const override;

    static void Describe(TypeBuilder<ConstConsideration>& type);
};

struct OneMinusConsideration final : IBotConsideration
{
    // Owned, like the parts of a list: a node belongs to one formula.
    std::unique_ptr<IBotConsideration> _consideration;

    NormalizedUtility GetUtility(BotUtilityContext& context) const override;
    void LogConsideration(BotUtilityContext& context, Debugger::BotDebugLogger& logger) const override;

    static void Describe(TypeBuilder<OneMinusConsideration>& type);
};

struct BotListConsideration : IBotConsideration
{
    std::vector<std::unique_ptr<IBotConsideration>> Considerations;

    virtual std::string_view GetName() const = 0;
    void LogConsideration(BotUtilityContext& context, Debugger::BotDebugLogger& logger) const override;

    static void Describe(TypeBuilder<BotListConsideration>& type);
};

void RegisterFormulas(Lib::Engine::TypeTable& types);
// Defined in situation_considerations.cpp, the one place where those types are known.
void RegisterSituationConsiderations(Lib::Engine::TypeTable& types);

}
