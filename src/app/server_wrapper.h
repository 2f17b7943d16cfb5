#pragma once

#include <memory>

namespace Lib::Net
{
class IServerResource;
}

namespace App::Server
{
class IServerEnvironment;
class ServerApp;
class ServerEnvironment;
class TutorialServerEnvironment;
}

namespace App
{

class NetworkHolder;

// The server role of a process: starts its environment, opens its port, and ends both.
class ServerWrapper
{
public:
    // A port that is taken is an IoError.
    ServerWrapper(Server::ServerApp& app, NetworkHolder& network, std::shared_ptr<Server::ServerEnvironment> dedicated);

    // Only its client's player is let in. Any free port will do where its own is taken.
    ServerWrapper(Server::ServerApp& app, NetworkHolder& network,
                  std::shared_ptr<Server::TutorialServerEnvironment> tutorial);

    // Before calls are read. A client in this process asks for his battle as soon as its map is there, and would be
    // told that he has none.
    void PrepareForCalls();
    void Update();

    // Ends the battle and tells its players.
    void TearDown();

    // After that, outside of any frame: until the meta server has taken the last reports, or takes none for a moment.
    void WaitForReports();

private:
    const std::shared_ptr<Server::IServerEnvironment> _environment;
    std::shared_ptr<Lib::Net::IServerResource> _resource;
};

}
