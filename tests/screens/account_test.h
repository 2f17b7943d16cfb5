#pragma once

#include "meta/inventory/inventory_messages.h"
#include "meta/states/inventory_state.h"
#include "screens/meta_access.h"
#include "tests/support/client_test.h"
#include "tests/support/local_meta_server.h"

// The real menus on their main route, logged in to a server with a fixture's accounts.
class AccountTest : public ClientTest
{
protected:
    explicit AccountTest(const std::string& fixture) : Server(fixture) {}

    const bool HasConfigs = LoadGameConfigs(); // the server needs them
    LocalMetaServer Server;
    Lib::Basis::Unsubscriber Subscriptions;

    void LogIn(const std::string& device)
    {
        StartClient({"--playerGuid", device, "--metaPort", std::to_string(Server.Port())});
        PlayUntil([] {
            return MetaFacade::Find() && !ClientApp::Instance().PendingFacade() && !LoadingScreenView::IsShown() &&
                   Inventory();
        });
    }

    static std::shared_ptr<Mechanic::Inventory::Model::MetaInventory> Inventory()
    {
        return App::Client::Meta::Views::StateOf<App::Client::Meta::States::InventoryState>().Value()->Inventory;
    }

    // until the server has answered it with an inventory
    static void Await(const std::function<void()>& request)
    {
        using namespace App::Client::Meta;
        Lib::Basis::Unsubscriber until;
        const auto hasArrived = std::make_shared<bool>();
        until.Add(Views::StateOf<States::InventoryState>().Follow([=](auto&) { *hasArrived = true; }));
        request();
        RunUntil([&] { return *hasArrived; });
    }

    static void Reload()
    {
        using Mechanic::Inventory::Impl::Client::Messages::RequestInventoryMessage;
        Await([] { App::Client::Meta::Views::PublishMessage<RequestInventoryMessage>(); });
    }
};
