#pragma once

#include "engine/device/register_types.h"
#include "engine/render/register_types.h"
#include "engine/tween/register_types.h"
#include "engine/tween/tween.h"
#include "engine/ui/register_types.h"
#include "engine_support/register_types.h"
#include "engine_support/scene/application_state.h"
#include "tests/engine/scene/recorder.h"

namespace Lib::Engine
{

// Scenes with all components of this module.
class SupportTest : public SceneTest
{
protected:
    SupportTest()
    {
        static const bool isRegistered = [] {
            RegisterTweenTypes(Types());
            RegisterRenderTypes(Types());
            RegisterDeviceTypes(Types());
            RegisterUiTypes(Types());
            RegisterEngineSupportTypes(Types());
            Types().Seal();
            return true;
        }();
        (void)isRegistered;
        InstallTweenStep();
        ApplicationState::Init();
        RunFrame(0); // game time stands still in the first one
    }
};

}
