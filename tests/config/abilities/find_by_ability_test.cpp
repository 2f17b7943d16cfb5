/*
 * Looks up a card by its ability twice, first with an empty resource provider, where the call must
 * throw, and then after a preload, where it must find the card. The order is the point of the
 * test: the failed lookup must leave nothing behind that hides the cards loaded later.
 */
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "engine/base/error.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle::Impl::Shared::Configs;
using Lib::Engine::Resources::ResourceProvider;

TEST(CardsByAbility, SurviveAQuestionBeforeThePreload)
{
    Preload::AddTypes<>();
    {
        RecordedLog log;
        AbilityConfig unknown;
        ResourceProvider::SetInstance(std::make_unique<ResourceProvider>());
        EXPECT_THROW(CardConfig::GetCardByAbility(&unknown), Lib::Engine::ArgumentNullError);
        // Takes the empty provider away again before the preload below.
        ResourceProvider::SetInstance(nullptr);
    }
    Preload preload({
        {"Jump.asset", R"({ "$type": "AbilityConfig" })"},
        {"Roll.asset", R"({ "$type": "CardConfig", "_ability": "Preloaded/Jump" })"},
    });
    auto& resources = Preload::Resources();
    EXPECT_EQ(CardConfig::GetCardByAbility(resources.FindAtPath<AbilityConfig>("Jump")),
              resources.FindAtPath<CardConfig>("Roll"));
}
