#pragma once

#include "app/meta/meta_routes.h"
#include "config/items/wearable_item_config.h"
#include "meta/states/currency_state.h"
#include "tests/screens/account_test.h"

class WardrobeTest : public AccountTest
{
protected:
    static constexpr const char* brand = "00000038-0000-4000-8000-000000000001";
    static constexpr const char* mira = "00000038-0000-4000-8000-000000000002";

    WardrobeTest() : AccountTest("wardrobe") {}

    void LogIn(const std::string& device = brand) { AccountTest::LogIn(device); }
};
