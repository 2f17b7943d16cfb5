#pragma once

namespace App::Client::Shared::ABTesting
{

// The features that are switched on in a battle world; each world has one.
struct FeaturesData
{
    bool PassiveHealEnabled;
    bool SlowerGameplayEnabled;
};

}
