/*
 * Shows or hides scene nodes by the A/B flags of the client app, and lets a flag decide whether a
 * view is valid for its route. The base switcher asks the virtual HasFlag once at creation and
 * applies the answer to two lists of nodes. ActivateByFlag asks again, but switches the
 * component's own node and leaves the lists alone.
 */
#include "app/views/ab_flag_switchers.h"

#include "app/client/client_app.h"
#include "config/ab/flag_config.h"
#include "core/logging/debug_logger.h"

namespace App::Client::Shared::ABTesting
{

using namespace Lib::Engine;

static IABTestingFlagsProvider& Flags() { return ClientApp::Instance().ABTestingFlags(); }

// Only logs: the caller goes on to ask for the flag as usual.
static void ReportIfDeleted(const std::string& flag, std::string_view tag, const Component& user)
{
    if (Mechanic::FlagConfigsProvider::Instance().IsFlagDeleted(flag))
        Logging::DebugLogger::LogError(tag, "Found usage of deleted flag " + flag + " on " + user.Name() + ".", &user);
}

void AFlagObjectSwitcher::ActivateByFlag() { Node().SetActive(HasFlag()); }

void AFlagObjectSwitcher::OnCreated()
{
    const bool hasFlag = HasFlag();
    for (auto node : _trueObjects)
        node->SetActive(hasFlag);
    // Runs last, so a node that is in both lists follows this one: with the flag set it ends up
    // hidden.
    for (auto node : _falseObjects)
        node->SetActive(!hasFlag);
}

void AFlagObjectSwitcher::Describe(TypeBuilder<AFlagObjectSwitcher>& type)
{
    type.Define<SceneBehaviour>({FIELD(_trueObjects), FIELD(_falseObjects)});
}

void ABFlagObjectSwitcher::OnCreated()
{
    ReportIfDeleted(_flag, "ABFlagObjectSwitcher", *this);
    AFlagObjectSwitcher::OnCreated();
}

bool ABFlagObjectSwitcher::HasFlag() const { return Flags().HasFlagOrPart(_flag); }

void ABFlagObjectSwitcher::Describe(TypeBuilder<ABFlagObjectSwitcher>& type)
{
    type.Define<AFlagObjectSwitcher>({FIELD(_flag)});
    type.OrderNumber(-1);
}

bool HardFlagObjectSwitcher::HasFlag() const { return Flags().HasAnyHardBattleFlag(); }

void HardFlagObjectSwitcher::Describe(TypeBuilder<HardFlagObjectSwitcher>& type)
{
    type.Define<AFlagObjectSwitcher>({});
    type.OrderNumber(-1);
}

bool UIRouteViewABFlagValidator::IsViewValidForRoute()
{
    ReportIfDeleted(_flag, "UIRouteViewABFlagValidator", *this);
    // With the expected value false, a view is valid while the flag is missing. Two views with one
    // flag and opposite values are therefore not valid together.
    return Flags().HasFlagOrPart(_flag) == _expectedFlagValue;
}

void UIRouteViewABFlagValidator::Describe(TypeBuilder<UIRouteViewABFlagValidator>& type)
{
    type.Define<SceneBehaviour>({FIELD(_flag), FIELD(_expectedFlagValue)});
}

}
