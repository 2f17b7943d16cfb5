#pragma once

#include "engine/assets/asset.h"

namespace App::Settings::Resource
{

// The behaviours that bots have unless their own config names one.
class BotsConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<BotsConfig>& type);
};

}
