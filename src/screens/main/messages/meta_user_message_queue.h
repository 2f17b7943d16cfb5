#pragma once

#include "screens/names.h"
#include "ui/routing/ui_route.h"

#include <deque>

namespace App::Client::Meta::Views
{

// opens the screen for it, if that is due
Fiber ShowRateUsViewIfNeededAsync();

// Lets features interrupt the player, one after the other and only on the main screen.
//
// - It stands on a node that no route switches off.
// - The first run waits for the account's states, and for a main route that starts no battle. Each later return to the
//   main screen runs what is left, and the short list. So does the end of a season.
// - While windows are restricted, or ViewUtils::MayInterrupt says no, no task runs, and none is lost. A task that waits
//   by itself asks that again.
class MetaUserMessageQueue final : public SceneBehaviour
{
public:
    // One that routes away holds the queue until the player is back. One that fails is logged.
    using MessageTask = Lib::Engine::Delegate<Fiber()>;

    void AddTask(MessageTask task);

    static void Describe(TypeBuilder<MetaUserMessageQueue>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;

    void ScheduleFullTaskQueue();
    void ScheduleShortTaskQueue();
    void RescheduleShortTaskQueue();
    void OnMetaReady();
    void OnShortTasksDue();
    Fiber RewardsLand();
    Fiber ProcessTasks();
    bool AreMessagesAllowed() const;

    Lib::Engine::CompositeDisposable _disposeOnDisable;
    Unsubscriber _unsubscriber;
    std::deque<MessageTask> _taskQueue;
    FiberHandle _processing;
    bool _awaitsLeague = false; // since its panel has asked
};

}
