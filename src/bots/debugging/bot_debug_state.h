#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/system.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// What bots and commanders think, as text for those who tune them.
namespace Mechanic::Battle::Impl::Server::Bots
{
struct BotContext;
}

namespace Mechanic::Battle::Impl::Server::Bots::Debugger
{

struct BotDebugLine
{
    std::string Text;
    std::int32_t Indent = 0;
    // of a goal or a consideration
    std::optional<float> Utility{};
};

struct BotDebugLineWithCounter
{
    std::string Text;
    // how often in a row
    std::int32_t Counter = 1;
};

// Collects lines while a decision is made.
class BotDebugLogger
{
public:
    std::vector<BotDebugLine> LogLines;

    void Log(std::string text, std::optional<float> utility = {})
    {
        LogLines.push_back({std::move(text), _indent, utility});
    }
    void LogEmptyLine() { Log({}); }
    void AddIndent() { ++_indent; }
    void RemoveIndent() { --_indent; }

private:
    std::int32_t _indent = 0;
};

struct ABotDebugState
{
    static constexpr std::size_t HistoryLength = 25;

    std::int32_t Team = 0;
    // replaced at each recording
    std::vector<BotDebugLine> CurrentState;
    // the oldest first
    std::vector<BotDebugLineWithCounter> PlanHistory;

    void AddLineToCurrentState(std::string text) { CurrentState.push_back({std::move(text)}); }
    void AddEmptyLineToCurrentState() { AddLineToCurrentState({}); }
    void AddPlanToHistory(const std::string& plan);
};

struct BotDebugState : ABotDebugState
{
    Entity BotEntity = Entity::Null;
    std::string BotName;
    std::string PresetName;
    std::string PreferencesName;
    bool IsLeader = false;
};

struct BotCommanderDebugState : ABotDebugState
{};

}

namespace Mechanic::Battle::Impl::Shared::System
{

// The records of one battle. Only a world whose minds are recorded has it, and before the systems that write to it.
class BotDebugStateHolder final : public ECS::System
{
public:
    Lib::Engine::Map<Entity, Server::Bots::Debugger::BotDebugState> BotToDebugState;
    // by the team's number
    Lib::Engine::Map<std::int32_t, Server::Bots::Debugger::BotCommanderDebugState> CommanderToDebugState;

    // After a bot's planning, with the context on his own world state: adds plan, modes and blackboard to his record.
    void AddPlanToBotDebug(const Server::Bots::BotContext& context, const std::string& planDescription, bool newPlan);

protected:
    void OnUpdate() override {}
};

}
