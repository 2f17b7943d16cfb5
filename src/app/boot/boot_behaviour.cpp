#include "app/boot/boot_behaviour.h"

#include "app/boot/main_loading_stage.h"
#include "app/main_object.h"
#include "config/app_settings/app_settings.h"
#include "config/app_settings/build_tag.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error_message.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/loop/application.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace App::Boot
{

using namespace Lib::Engine;

namespace
{

template <class TStage>
std::unique_ptr<IBootLoadingStage> Make()
{
    return std::make_unique<TStage>();
}

constexpr struct
{
    const char* Name;
    std::unique_ptr<IBootLoadingStage> (*Start)();
} stages[] = {
    {"LocalizationLoadingStage", &Make<LocalizationLoadingStage>},
    {"GlyphweaveLoadingStage", &Make<GlyphweaveLoadingStage>},
    {"MainLoadingStage", &Make<MainLoadingStage>},
};

}

Fiber BootBehaviour::Boot()
{
    EngineLog::Info("Version {0}", Settings::BuildTag::GetTag());
    Device::KeepScreenAwake(true);
    try
    {
        for (auto& stage : stages)
        {
            BootLoadingStage = stage.Start();
            co_await BootLoadingStage->LoadTask();
            if (!BootLoadingStage->CheckIfLoadingSucceeded())
                throw Error(Format("The start has failed in {0}.", stage.Name));
            Statistics::Client::ClientStatisticsInitializer::SendDebugEvent(
                "BootBehaviour", Lib::Basis::DebugEvent::ActionType::LoadStageCompleted, stage.Name);
        }

        // success ends this scene, and the fiber with it
        SceneLoadHandle = LoadScene(Main::SceneAddress, SceneMode::Single);
        co_await SceneLoadHandle;
        if (!SceneLoadHandle.HasSucceeded())
            throw Error(Format("The scene {0} can't be opened.", Main::SceneAddress), SceneLoadHandle.Error());
    }
    catch (...)
    {
        Logging::DebugLogger::LogException(std::current_exception(), this);
        Fail();
    }
}

void BootBehaviour::Fail()
{
    LoadingFailed = true;
    if (!Settings::AppSettings::ShouldRunClient())
        RequestQuit(1);
}

void BootBehaviour::Describe(TypeBuilder<BootBehaviour>& type) { type.Define<SceneBehaviour>({}); }

}
