#pragma once

#include "engine/base/guid.h"

namespace App::Settings
{

// By what the meta server and telemetry know this installation. It logs in: never log it.
struct InstallGuidProvider
{
    // The one that the settings name, which is a FormatError where it is no GUID; else in an anonymous run one of this
    // process; else the device's.
    static Lib::Engine::Guid GetInstallGuid();

    static Lib::Engine::Guid GetDeviceGuid();
};

}
