#pragma once

#include "config/meta/meta_tutorial_config.h"
#include "engine/loop/fiber.h"
#include "meta/names.h"
#include "net/meta/protocol/private_meta_data.h"
#include "screens/names.h"

#include <memory>
#include <string_view>
#include <vector>

// What the guide has a newcomer do. A path that fails, because something isn't there or can't be had, is left out.

namespace App::Client::Meta::Views
{

namespace Configs = Mechanic::Meta::Configs;
using Mechanic::Profile::Model::TutorialScript;
using Mechanic::Profile::Model::TutorialState;

class MetaTutorial;

// The elements that scripts point at, by their names. The main screen's start button has its name in the config.
namespace Targets
{
inline constexpr const char* LootBox = "DailyLootbox";
inline constexpr const char* OpenAll = "LootboxFinishButton";
inline constexpr const char* CloseItems = "AllItemsCloseButton";
inline constexpr const char* Equip = "ButtonEquip";
inline constexpr const char* Back = "ButtonBack";
inline constexpr const char* League = "ButtonLeague";
inline constexpr const char* Queue = "LookingForBattleTimer";
inline constexpr const char* Finish = "FinishTutorialButton";
inline constexpr auto All = {LootBox, OpenAll, CloseItems, Equip, Back, League, Queue, Finish};
}

class ABaseScript
{
public:
    explicit ABaseScript(const Configs::SharedTutorialParams& sharedParams) : SharedParams(sharedParams) {}
    virtual ~ABaseScript() = default;

    Fiber Run(MetaTutorial& tutorial);

    virtual bool CanBeStarted(const TutorialState& state) const;
    virtual TutorialScript Id() const = 0;
    virtual TutorialScript PreviousScriptId() const = 0;

protected:
    virtual Fiber RunSteps(MetaTutorial& tutorial) = 0;

    // Lifts the target with the step's text, until it is clicked.
    Fiber Step(std::string targetName, std::string stepName, bool isDarkened, bool isPointerEnabled);
    // also when the queue doesn't take him at once
    Fiber StartBattleStep(std::string stepName);
    Fiber OpenedBoxSteps(std::string stepName);

    // Goes on after a path that waited in vain.
    Fiber TryPath(Fiber path);

    const Configs::SharedTutorialParams& SharedParams;
    MetaTutorial* _tutorial = nullptr;

private:
    std::string FullStepName(std::string_view stepName) const;

    int _stepCounter = 1;
};

// Sends him into his first match.
class FirstBattleTutorial final : public ABaseScript
{
public:
    FirstBattleTutorial(const Configs::SharedTutorialParams& sharedParams, const Configs::BattleTutorialParams& config)
        : ABaseScript(sharedParams),
          _config(config)
    {}

    bool CanBeStarted(const TutorialState& state) const override;
    TutorialScript Id() const override { return TutorialScript::Battle; }
    TutorialScript PreviousScriptId() const override { return _config.PreviousScriptId; }

private:
    Fiber RunSteps(MetaTutorial& tutorial) override;

    const Configs::BattleTutorialParams& _config;
};

// Opens the loot box, and puts on what was in it.
class ItemTutorial final : public ABaseScript
{
public:
    ItemTutorial(const Configs::SharedTutorialParams& sharedParams, const Configs::ItemTutorialParams& config)
        : ABaseScript(sharedParams),
          _config(config)
    {}

    TutorialScript Id() const override { return TutorialScript::Items; }
    TutorialScript PreviousScriptId() const override { return _config.PreviousScriptId; }

private:
    Fiber RunSteps(MetaTutorial& tutorial) override;
    Fiber DailyLootBoxPath();
    Fiber ItemPath();

    bool HasItem() const;

    const Configs::ItemTutorialParams& _config;
};

// Takes a league's gift, and may choose a class.
class LeagueTutorial final : public ABaseScript
{
public:
    LeagueTutorial(const Configs::SharedTutorialParams& sharedParams, const Configs::LeagueTutorialParams& config)
        : ABaseScript(sharedParams),
          _config(config)
    {}

    bool CanBeStarted(const TutorialState& state) const override;
    TutorialScript Id() const override { return TutorialScript::League; }
    TutorialScript PreviousScriptId() const override { return _config.PreviousScriptId; }

private:
    Fiber RunSteps(MetaTutorial& tutorial) override;
    Fiber LeaguePanelPath();
    Fiber ClassPath();

    bool IsRewardAvailable() const;

    const Configs::LeagueTutorialParams& _config;
};

// Says goodbye.
class FinishTutorial final : public ABaseScript
{
public:
    FinishTutorial(const Configs::SharedTutorialParams& sharedParams, const Configs::FinishTutorialParams& config)
        : ABaseScript(sharedParams),
          _config(config)
    {}

    TutorialScript Id() const override { return TutorialScript::Finish; }
    TutorialScript PreviousScriptId() const override { return _config.PreviousScriptId; }

private:
    Fiber RunSteps(MetaTutorial& tutorial) override;

    const Configs::FinishTutorialParams& _config;
};

// in the order in which they are tried
std::vector<std::unique_ptr<ABaseScript>> GetEnabledTutorials(const Configs::MetaTutorialConfig& config);

}
