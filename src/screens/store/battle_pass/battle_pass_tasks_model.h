#pragma once

#include "engine/loop/streams/observable_value.h"
#include "meta/states/battle_pass_state.h"
#include "ui/views/stateful_ui_component.h"

#include <array>

namespace App::Client::Meta::Views::BattlePass
{

// The tasks that earn points for the pass. Its streams follow the state for as long as somebody listens.
class BattlePassTasksModel final : public Lib::Engine::UI::IUIComponentModel
{
public:
    using SeasonConfig = States::BattlePassState::SeasonConfig;
    using PeriodEnum = SeasonConfig::TaskSlot::PeriodEnum;

    static constexpr std::array PERIODS{PeriodEnum::Day, PeriodEnum::Week, PeriodEnum::Season};

    enum class TaskState : std::int32_t
    {
        NotActivated = 0, // it needs the elite pass
        InProgress = 1,
        RewardAvailable = 2,
        Done = 3,
    };

    struct TaskData
    {
        std::string Slot; // the record's key
        int Index = 0;    // of the slot's task
        PeriodEnum Period = PeriodEnum::None;
        bool IsPremium = false;
        int RewardPoints = 0;
        int Goal = 0;
        int Current = 0;
        std::string DescriptionKey; // its text takes "[COUNT]"
        TaskState State = TaskState::NotActivated;
        const SeasonConfig* Season = nullptr;

        bool operator==(const TaskData&) const = default;
        bool IsValid() const { return !Slot.empty(); }
        bool IsSameTask(const TaskData& previous) const
        {
            return previous.IsValid() && Slot == previous.Slot && Index == previous.Index;
        }
    };
    using Tasks = std::vector<TaskData>;

    Lib::Engine::ObservableValue<PeriodEnum> Period{PeriodEnum::Day};

    Lib::Engine::Stream<Tasks> AllTasks() const;
    Lib::Engine::Stream<Tasks> TasksOfPeriod() const;

    // until the period's tasks change, at once and every second
    Lib::Engine::Stream<Lib::Engine::TimeSpan> GetTimer(PeriodEnum period) const;

    static void ClaimPoints(const std::string& slotId);
    static void UnlockPremium(std::string reason);

    // What can be claimed comes first, then the elite pass's.
    static Tasks GetTasksFromState(const States::BattlePassState& state);

    // Periods count from the season's start. One without a length is an OutOfRangeError.
    static Lib::Engine::TimeSpan TimeFromState(const States::BattlePassState& state, PeriodEnum period);

    void OnEnabled() override {}
    void OnDisabled() override {}
    void Dispose() override {}
};

}
