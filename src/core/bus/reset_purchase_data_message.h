#pragma once

namespace App::Client::Meta::Views::MetaStore
{

// From the developers' window: the store is to forget which offers this device has seen.
struct ResetPurchaseDataMessage
{};

}
