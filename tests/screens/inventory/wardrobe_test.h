#pragma once

#include "app/meta/meta_routes.h"
#include "config/items/wearable_item_config.h"
#include "meta/inventory/inventory_messages.h"
#include "meta/states/currency_state.h"
#include "meta/states/inventory_state.h"
#include "screens/meta_access.h"
#include "tests/support/client_test.h"
#include "tests/support/local_meta_server.h"

// The real menus on their main route, logged in to a server with the accounts of `wardrobe`.
class WardrobeTest : public ClientTest
{
protected:
    static constexpr const char* brand = "00000038-0000-4000-8000-000000000001";
    static constexpr const char* mira = "00000038-0000-4000-8000-000000000002";

    const bool HasConfigs = LoadGameConfigs(); // the server needs them
    LocalMetaServer Server{"wardrobe"};
    Lib::Basis::Unsubscriber Subscriptions;

    void LogIn(const std::string& device = brand)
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
        const auto before = Inventory();
        request();
        RunUntil([&] { return Inventory() != before; });
    }

    static void Reload()
    {
        using Mechanic::Inventory::Impl::Client::Messages::RequestInventoryMessage;
        Await([] { App::Client::Meta::Views::PublishMessage<RequestInventoryMessage>(); });
    }
};
