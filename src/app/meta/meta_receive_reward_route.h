#pragma once

#include "engine/loop/streams/stream.h"
#include "net/meta/protocol/meta_loot.h"
#include "ui/routing/ui_route.h"

namespace App::Client::Meta::Views::MetaLootBox
{

// What the reward screen presents at one time.
struct LootBox
{
    std::vector<Api::Protocol::Message::HttpResponse::Models::MetaLoot> Drops; // in the server's order
    std::optional<std::string> MetaUid;                                        // of the crate, if they came from one
    bool SkipChestAnimation = false;
};

}

namespace App::Client::Meta::Routes
{

struct MetaReceiveRewardRoute final : Lib::Engine::UI::Routing::IUIRoute
{
    bool SkipChestAndCardSequence = false;
    Lib::Engine::Stream<Views::MetaLootBox::LootBox> Rewards;
    Lib::Engine::Delegate<void()> OnClose;           // without one, the screen goes back
    std::shared_ptr<Lib::Engine::Disposable> Source; // of the rewards; the screen ends it when it closes

    static void Describe(Lib::Engine::TypeBuilder<MetaReceiveRewardRoute>& type);
};

}
