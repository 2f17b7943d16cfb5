/*
 * Takes a program from its command line to the point where the first scene can open. StartProgram
 * sets up services, types, frame steps and devices and registers the hooks; ContinueWithContent
 * then prepares what depends on content and runs the hooks of the first stage. LoadGameConfigs
 * stands apart and blocks its caller until loading has ended.
 */
#include "start_up.h"

#include "app/notifications/notification_schedulers.h"
#include "app/reporting/crash_reporting.h"
#include "battle/foundation/component_table/component_table.h"
#include "config/app_settings/app_settings.h"
#include "config/game_config/game_config_provider.h"
#include "config/resources/custom_lodestores_config.h"
#include "config/resources/resource_provider.h"
#include "config/static_init.h"
#include "core/basis/process_services.h"
#include "core/bus/message_pub_sub.h"
#include "core/logging/debug_logger_setup.h"
#include "engine/animation/animation_step.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/resource_manager.h"
#include "engine/audio/sound.h"
#include "engine/base/process.h"
#include "engine/input/input_map.h"
#include "engine/loop/application.h"
#include "engine/particles/particle_system.h"
#include "engine/physics2d/collision_rules.h"
#include "engine/render/graphics.h"
#include "engine/scene/scene_steps.h"
#include "engine/scene/start_content.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/controls/pointers.h"
#include "engine_support/downloads/pack_providers.h"
#include "engine_support/scene/application_state.h"
#include "engine_support/web_data/web_data.h"
#include "net/meta/http/error_report_sender.h"
#include "register_all_types.h"

using namespace Lib::Engine;

void InstallNodeSteps()
{
    InstallSceneSteps();
    InstallTweenStep();
    InstallAnimationStep();
    InstallParticleStep();
}

void StartProgram(int count, char** arguments, GraphicsMode mode)
{
    SetArguments(count, arguments);
    App::Settings::AppSettings::FillProcessServices();
    // This stores a factory: a handler is made only when core asks for one, and each call makes a
    // new one.
    Lib::Basis::ProcessServices::Instance().MakeCrashlyticsLogHandler = [] {
        return std::make_shared<App::Reporting::CrashlyticsLogHandler>();
    };
    App::SentryIntegration::ErrorReportSender::Install();
    RegisterAllTypes(Types());
    Mechanic::Battle::RegisterBattleComponents();
    InstallNodeSteps();
    StartGraphicsMode(mode);
    StartGraphics();
    StartCanvases();
    Pointers::Start();
    StartSound();

    // The hooks are only registered here. This set runs at the end of ContinueWithContent, after
    // pack providers, collision rules and input have been set up.
    SetStartupHooks(StartupStage::BeforeFirstScene,
                    {&Lib::Basis::MessagePubSub::Reset, &ApplicationState::Init, &Mechanic::StaticInitConfigs,
                     &WebData::WebData::StaticInit, &App::Notifications::MobileNotificationCenterProvider::StaticInit});
    SetStartupHooks(StartupStage::AfterFirstScene, {&Logging::DebugLoggerSetup::SetupLogging});
}

// A build for the web names the servers of its packs; any other has them in its own folder.
static void UsePackServers()
{
    // The name is a key into the catalogue, so it must match the content's spelling exactly.
    auto* servers = Catalogue::LoadResource<Resources::CustomLodestoresConfig>("LodestoressConfig");
    // Without a config or any address no transform is set, and locations keep their ids.
    if (!servers || servers->Urls.empty())
        return;
    // The lambda keeps the bare pointer, so the config must live as long as the transform is used.
    // The active address is asked for anew at each location.
    ResourceManager::SetIdTransform([servers](const AssetLocation& location) {
        if (!location.Options)
            return location.InternalId;
        // Only the file name of the id is kept: packs/web/hero.bundle becomes hero.bundle right
        // behind the address. No separator is added, so the address has to bring its own.
        return servers->ActiveAddress() + std::filesystem::path(location.InternalId).filename().string();
    });
}

void ContinueWithContent(AssetStore& content)
{
    Assets::ResourceProviders::AddPackProviders();
    UsePackServers();
    LoadCollisionRules(content);
    InputMap::Load(content);
    RunStartupHooks(StartupStage::BeforeFirstScene);
}

void StartGameContent() { ContinueWithContent(StartContent()); }

bool LoadGameConfigs()
{
    auto& configs = Resources::ResourceProvider::Instance();
    configs.LoadOperation()->OperationHandle().WaitForCompletion();
    // The wait also ends when loading has failed, so the outcome needs its own check.
    if (!configs.IsLoadingFinished())
        return false;
    // The time steps come from the loaded config, so they can be set only after that check; on
    // failure they stay as they were.
    Mechanic::Battle::Impl::Shared::Configs::GameConfigProvider::Instance()
        .GetGameConfig()
        .GeneralConfig.SetTimeSteps();
    return true;
}
