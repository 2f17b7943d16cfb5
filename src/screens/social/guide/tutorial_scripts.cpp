#include "screens/social/guide/tutorial_scripts.h"

#include "app/client/client_app.h"
#include "app/meta/meta_routes.h"
#include "app/meta/meta_tutorial_flag.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/reward_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"
#include "meta/leagues/league_messages.h"
#include "meta/states/currency_state.h"
#include "meta/states/inventory_state.h"
#include "meta/states/league_state.h"
#include "meta/states/matching_info_state.h"
#include "meta/states/player_profile_state.h"
#include "screens/leagues/ladder/league_gift_view.h"
#include "screens/meta_access.h"
#include "screens/social/guide/meta_tutorial.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Lib::Engine::Logging::DebugLogger;
using Mechanic::Profile::Model::TutorialScriptState;
using Statistics::Client::Events::StepStatus;

// -- any script

Fiber ABaseScript::Run(MetaTutorial& tutorial)
{
    _tutorial = &tutorial;
    _stepCounter = 1;
    co_await RunSteps(tutorial);
}

bool ABaseScript::CanBeStarted(const TutorialState& state) const
{
    const bool isPreviousScriptFinished = PreviousScriptId() == TutorialScript::None ||
                                          state.GetState(PreviousScriptId()) == TutorialScriptState::Completed;
    // a phone ends the game without a word
    const auto own = state.GetState(Id());
    return (own == TutorialScriptState::Inited || own == TutorialScriptState::Started) && isPreviousScriptFinished;
}

std::string ABaseScript::FullStepName(std::string_view stepName) const
{
    return Format("{0}_{1}_{2}", Id(), _stepCounter, stepName);
}

Fiber ABaseScript::Step(std::string targetName, std::string stepName, bool isDarkened, bool isPointerEnabled)
{
    auto& statistics = ClientApp::Instance().ClientStatistics();
    statistics.MetaTutorialStep(FullStepName(stepName), StepStatus::Started);
    co_await _tutorial->FocusAndWaitClick(targetName, Format("meta_tutorial.{0}.dialog", stepName), isDarkened,
                                          isPointerEnabled);
    statistics.MetaTutorialStep(FullStepName(stepName), StepStatus::Finished);
    ++_stepCounter;
}

Fiber ABaseScript::StartBattleStep(std::string stepName)
{
    using enum Mechanic::Matching::Model::MatchingState;
    const auto state = [] { return StateOf<States::MatchingInfoState>().Value()->State; };
    for (bool hasFailed = true; hasFailed && state() != WaitingForBattle;)
    {
        co_await Step(SharedParams.StartBattleButtonName, stepName, true, true);
        _tutorial->ShowWaitingText();
        hasFailed = false;
        co_await Until([&] {
            hasFailed |= state() == JoinFailed;
            return state() != RequestedMatching && state() != JoinFailed;
        });
    }
}

// Nothing covers the box while it shows what was in it. An equal text doesn't bring back a hidden bubble, so the second
// step has none.
Fiber ABaseScript::OpenedBoxSteps(std::string stepName)
{
    _tutorial->HideAll();
    co_await _tutorial->AwaitReady(Targets::OpenAll);
    co_await Step(Targets::OpenAll, stepName, false, true);
    co_await _tutorial->AwaitActivation(Targets::CloseItems);
    _tutorial->HideText();
    co_await Step(Targets::CloseItems, stepName, false, true);
}

Fiber ABaseScript::TryPath(Fiber path)
{
    try
    {
        co_await std::move(path);
    }
    catch (const MetaTutorial::TargetMissingError& error)
    {
        DebugLogger::LogError(Format("{0} Aborting tutorial.", error.what()));
        _tutorial->ClearFocus();
        _tutorial->HideAll();
    }
}

// -- the first battle

bool FirstBattleTutorial::CanBeStarted(const TutorialState& state) const
{
    return StateOf<States::PlayerProfileState>().Value()->CurrentBattleScenario == _config.BattleScenario &&
           ABaseScript::CanBeStarted(state);
}

Fiber FirstBattleTutorial::RunSteps(MetaTutorial&)
{
    // another account on this device may have finished its own: the first films would come below the darkness
    IS_TUTORIAL_FINISHED.SetValue(false);
    co_await TryPath(StartBattleStep("step_1"));
}

// -- items

static bool LootBoxCanBeOpened()
{
    return StateOf<States::CurrencyState>().Value()->PlayerCurrencies.CurrenciesData.LootPoints >=
           CurrentConfig().RewardConfig->LootBoxCostInLootpoints;
}

// An earlier step may have been refused.
bool ItemTutorial::HasItem() const
{
    return _config.Item &&
           StateOf<States::InventoryState>().Value()->Inventory->Items.GetByMetaUid(_config.Item->MetaUid);
}

Fiber ItemTutorial::RunSteps(MetaTutorial&)
{
    if (_config.EnableLootBoxScenario)
        co_await TryPath(DailyLootBoxPath());
    if (_config.Item)
        co_await TryPath(ItemPath());
    co_await TryPath(StartBattleStep(HasItem() ? "step_5" : "step_5_plain"));
}

Fiber ItemTutorial::DailyLootBoxPath()
{
    if (!LootBoxCanBeOpened())
    {
        // he has opened it, and then his game ended
        if (HasItem())
            co_return;
        DebugLogger::LogError("Player can't open loot box: not enough currency! Aborting tutorial.");
        _tutorial->HideAll();
        co_return;
    }
    co_await _tutorial->AwaitActivation(Targets::LootBox);
    co_await Step(Targets::LootBox, "step_2", true, true);
    co_await OpenedBoxSteps("step_3");
}

Fiber ItemTutorial::ItemPath()
{
    auto& item = *_config.Item;
    if (!HasItem())
    {
        DebugLogger::LogError(
            Format("Player don't have item {0} which is required for $ItemTutorial. Aborting tutorial.", item.MetaUid));
        _tutorial->HideAll();
        co_return;
    }
    // its button would do nothing
    auto& owned = StateOf<States::InventoryState>().Value()->Inventory->Items;
    if (auto* worn = owned.GetEquipped(item.ItemSlot()); worn && worn->Config->MetaUid == item.MetaUid)
        co_return;

    auto route = std::make_shared<Routes::MetaInventoryRoute>();
    route->ScrollToItemMetaUid = item.MetaUid;
    route->SetSelectorItemSlot(item.ItemSlot());
    MetaFacade::Current().Router.GoTo(route);
    // below the fighter, who shows what he puts on, and above its description
    const MetaTutorial::PanelShift shift(*_tutorial, 0, -36);
    co_await Step(Targets::Equip, "step_4b", true, true);
    co_await Step(Targets::Back, "step_4a", true, true);
}

// -- the league

bool LeagueTutorial::IsRewardAvailable() const
{
    return StateOf<States::LeagueState>().Value()->Global().MaxPoints >=
           CurrentConfig().LeagueConfig->GetStageRequiredPoints(_config.LeagueStageMetaUid);
}

bool LeagueTutorial::CanBeStarted(const TutorialState& state) const
{
    return ABaseScript::CanBeStarted(state) && IsRewardAvailable();
}

Fiber LeagueTutorial::RunSteps(MetaTutorial&)
{
    if (_config.EnableLeaguePanelScenario)
        co_await TryPath(LeaguePanelPath());
    if (_config.Class)
        co_await TryPath(ClassPath());
    if (_config.EnableBattleScenario)
    {
        co_await TryPath(StartBattleStep("step_9"));
        co_return;
    }
    _tutorial->SetFinishButtonState(true);
    co_await TryPath(Step(Targets::Finish, "step_10", true, false));
    // it has said goodbye, on whatever device he goes on
    _tutorial->SetScriptState(TutorialScript::Finish, TutorialScriptState::Completed);
}

Fiber LeagueTutorial::LeaguePanelPath()
{
    // its gift would give nothing
    if (StateOf<States::LeagueState>().Value()->Global().RewardReceived.contains(_config.LeagueStageMetaUid))
        co_return;

    const auto gift = LeagueGiftView::GetTutorialName("", _config.LeagueStageMetaUid);
    co_await _tutorial->AwaitActivation(Targets::League);
    co_await Step(Targets::League, "step_6", true, true);
    PublishMessage<MetaLeagueShowLeagueMessage>({""});
    co_await _tutorial->AwaitActivation(gift);
    {
        // the gift is where the bubble stands otherwise
        const MetaTutorial::PanelShift shift(*_tutorial, 0, 200);
        co_await Step(gift, "step_7", true, true);
    }
    co_await OpenedBoxSteps("step_7");
    co_await Step(Targets::Back, "step_8a", true, true);
}

Fiber LeagueTutorial::ClassPath()
{
    auto& uid = _config.Class->MetaUid;
    auto& classes = StateOf<States::InventoryState>().Value()->Inventory->Classes;
    const auto isOfConfig = [&](auto& owned) { return owned.Config->MetaUid == uid; };
    if (std::ranges::none_of(classes.Available(), isOfConfig))
    {
        DebugLogger::LogError(
            Format("Player don't have class {0} which is required for $LeagueTutorial. Aborting tutorial.", uid));
        _tutorial->HideAll();
        co_return;
    }
    if (auto* chosen = classes.Equipped(); chosen && isOfConfig(*chosen))
        co_return;

    MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaClassSelectionRoute>());
    co_await NextFrame();
    PublishMessage<Mechanic::League::Messages::MetaSwitchSelectedClassMessage>({uid});
    co_await Step(Targets::Equip, "step_8b", true, true);
    co_await Step(Targets::Back, "step_4a", true, true);
    _tutorial->HideAll();
}

// -- the end

Fiber FinishTutorial::RunSteps(MetaTutorial& tutorial)
{
    tutorial.SetFinishButtonState(true);
    co_await TryPath(Step(Targets::Finish, "step_10", true, false));
}

std::vector<std::unique_ptr<ABaseScript>> GetEnabledTutorials(const Configs::MetaTutorialConfig& config)
{
    std::vector<std::unique_ptr<ABaseScript>> scripts;
    const auto add = [&]<class TScript>(std::type_identity<TScript>, const auto& params) {
        if (params.IsEnabled)
            scripts.push_back(std::make_unique<TScript>(config.SharedParams, params));
    };
    add(std::type_identity<FirstBattleTutorial>(), config.FirstStepsTutorial);
    add(std::type_identity<ItemTutorial>(), config.ItemTutorial);
    add(std::type_identity<LeagueTutorial>(), config.LeagueTutorial);
    add(std::type_identity<FinishTutorial>(), config.FinishTutorial);
    return scripts;
}

}
