#pragma once

#include "engine/assets/asset.h"

#include <string>

namespace App::Settings
{

// The build's name, as players, peers and telemetry see it. The content step writes it.
class BuildTag : public Lib::Engine::Asset
{
public:
    std::string Tag;

    // "???" when the build has none
    static const std::string& GetTag();
    static const std::string& TagStatic() { return GetTag(); }

    // the next question loads it again
    static void ResetInstance();
    static void ForceUpdateTag();

    static void Describe(Lib::Engine::TypeBuilder<BuildTag>& type);

private:
    void SetToThisBuild();
};

}
