#pragma once

#include <span>
#include <string_view>

namespace Mechanic::Battle::Impl::Shared::System
{

// Which overlays of the debug display are on.
struct DebugDisplaySetting
{
    bool IsShowAutoTarget = false;
    bool IsShowAutoTargetRadius = false;
    bool IsShowLookDirection = false;
    bool IsShowActualVelocity = false;
    bool IsShowExternalVelocity = false;
    bool IsShowAttackRadius = false;
    bool IsShowDeathZone = false;
    bool IsShowActor = false;
    bool IsShowColliderRadius = false;
    bool IsShowGridMap = false;
    bool IsShowBotNavigation = false;
    bool IsShowAutoNavigation = false;
    bool IsShowVisibility = false;
    bool IsShowAimCandidates = false;

    struct Switch
    {
        // in the settings store, where any number but 0 turns it on
        std::string_view Key;
        bool DebugDisplaySetting::* IsOn;
    };
    static std::span<const Switch> Switches();
    static constexpr std::string_view EnableAllText = "Enable All";

    // as the settings store has them
    static DebugDisplaySetting Create();
};

}
