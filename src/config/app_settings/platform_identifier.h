/*
 * Turns the platform tests of AppSettings into one number; whatever is neither Android nor iOS
 * counts as Standalone.
 */
#pragma once

#include "config/app_settings/app_settings.h"

#include <cstdint>

namespace App::Settings
{

enum class PlatformId : std::int32_t
{
    // The numbers are written out because they leave the program: give a new platform a new number
    // and don't reorder these.
    Android = 0,
    IOS = 1,
    Standalone = 2,
};

// What the meta server and telemetry are told.
struct PlatformIdentifier
{
    static PlatformId GetPlatformId()
    {
        return AppSettings::IsAndroidPlatform() ? PlatformId::Android
               : AppSettings::IsIOSPlatform()   ? PlatformId::IOS
                                                : PlatformId::Standalone;
    }
};

}
