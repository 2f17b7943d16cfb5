#pragma once

#include "engine/assets/asset.h"

namespace App::Settings::Resource
{

// The colours of teammates, and how they raise each other.
class TeamConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<TeamConfig>& type);
};

}
