/*
 * Turns the developers' stored settings into the set of overlays to draw. One table pairs each
 * settings key with the flag it controls, and Create walks that table, so a new overlay needs a
 * flag and a row here but no further reading code.
 */
#include "server/world/debug_display_setting.h"

#include "engine/base/settings_store.h"

#include <string>

namespace Mechanic::Battle::Impl::Shared::System
{

std::span<const DebugDisplaySetting::Switch> DebugDisplaySetting::Switches()
{
    using Setting = DebugDisplaySetting;
    // Static storage keeps the array alive after the return; the span that callers get only points
    // into it.
    static constexpr Switch switches[] = {
        {"Enable AutoTarget", &Setting::IsShowAutoTarget},
        {"Enable AutoTarget Radius", &Setting::IsShowAutoTargetRadius},
        {"Enable Look Direction", &Setting::IsShowLookDirection},
        {"Enable Actual Velocity", &Setting::IsShowActualVelocity},
        {"Enable External Velocity", &Setting::IsShowExternalVelocity},
        {"Enable Attack Radius", &Setting::IsShowAttackRadius},
        {"Enable Death Zone", &Setting::IsShowDeathZone},
        {"Enable Actor", &Setting::IsShowActor},
        {"Enable Collider Radius", &Setting::IsShowColliderRadius},
        {"Enable Grid Map", &Setting::IsShowGridMap},
        {"Enable Bot Navigation", &Setting::IsShowBotNavigation},
        {"Enable Auto Navigation", &Setting::IsShowAutoNavigation},
        {"Enable Visibility", &Setting::IsShowVisibility},
        {"Enable Aim Candidates", &Setting::IsShowAimCandidates},
    };
    return switches;
}

static bool GetBool(std::string_view key)
{
    return Lib::Engine::SettingsStore::Instance().Get(std::string(key), std::int32_t(0)) != 0;
}

DebugDisplaySetting DebugDisplaySetting::Create()
{
    DebugDisplaySetting setting;
    // The common key wins over a single one: with "Enable All" at 1 and "Enable Actor" at 0,
    // IsShowActor is still true.
    for (auto& [key, isOn] : Switches())
        setting.*isOn = GetBool(EnableAllText) || GetBool(key);
    return setting;
}

}
