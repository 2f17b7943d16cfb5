#include "tests/programs/player/lesson.h"

#include "app/client/client_app.h"
#include "app/client/client_environment.h"
#include "app/login/facade_builder.h"
#include "client/battle/hud/deployment/deploy_view.h"
#include "config/app_settings/app_settings.h"
#include "config/app_settings/player_settings.h"
#include "engine/loop/application.h"
#include "engine/scene/scene_search.h"
#include "net/battle/transport/server.h"
#include "server/managers/tutorial_server_environment.h"
#include "server/tutorial/battle_tutorial_manager.h"
#include "tests/programs/player/player.h"
#include "tests/support/rehearsal/stage.h"
#include "ui/modals/loading_screen_view.h"

namespace Walks
{

using namespace Lib::Engine;
using App::Client::ClientApp;
using Mechanic::Battle::Tutorial::BattleTutorialManager;

namespace
{

constexpr double loadLimit = 120;

class LessonServer final : private FiberHost
{
public:
    const std::shared_ptr<Rehearsal::Line> Line = std::make_shared<Rehearsal::Line>();

    LessonServer()
    {
        _server.SetPlayer(ClientApp::Instance().ProfileGuid());
        _server.UpdateTutorialFlags({});
        StartFiber(*this, Run());
    }

    ~LessonServer() override
    {
        StopFibers();
        _server.OnDestroy();
        _unbind();
    }

private:
    bool CanRunFibers() const override { return true; }

    Fiber Run()
    {
        while (true)
        {
            co_await NextFrame();
            _server.OnUpdate();
            Line->Deliver();
        }
    }

    App::Server::TutorialServerEnvironment _server;
    const Delegate<void()> _unbind = Api::Server(Line).BindRouter(_server.InitRouter());
};

std::unique_ptr<LessonServer> server;

}

Action OpenLesson(Words& words)
{
    return [startClass = words.Word("a start class")](Player& player) {
        if (!player.Client.IsRunning())
            player.Client.Boot({"-disableMeta", "--mode", "clientOnly"});
        player.WaitUntil(loadLimit, [] { return Rehearsal::Stage::ObstacleToOpening(); });

        App::Settings::PlayerSettings::SavePlayerStartClass({startClass, "Pupil"});
        server.reset();
        server = std::make_unique<LessonServer>();
        Quitting().Add([] { server.reset(); });

        auto& client = ClientApp::Instance();
        client.Facade()->Transitioned.Raise(client.Environment().Builder().CreateBattleFacade(
            server->Line, std::string(App::Settings::AppSettings::GetTutorialSceneName()), 1));
        player.WaitUntil(loadLimit, [] {
            const bool isThere = BattleTutorialManager::InstanceExists() &&
                                 !UI::ModalWindows::LoadingScreenView::IsShown() &&
                                 !FindFirst<App::Client::Battle::Views::DeployView>();
            return isThere ? "" : "it is still loading";
        });
    };
}

}
