#pragma once

#include "net/meta/offline/meta_client_factory.h"

namespace App::Client
{

// Tells on the loading screen that the meta server fails the player, and lets him log in anew.
void OfferNewLogin(const Api::Protocol::Http::MetaClientFactory::ConnectionContext& server);

}
