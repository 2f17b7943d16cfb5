#pragma once

#include "engine/scene/scene_behaviour.h"

namespace App::Client::Meta
{

// TEMPORARY: registers a newcomer with a made-up name. It goes when the first start has its own screen.
class PlainMetaView final : public Lib::Engine::SceneBehaviour
{
public:
    void Register(const std::string& startClass);

    static void Describe(Lib::Engine::TypeBuilder<PlainMetaView>& type);
};

}
