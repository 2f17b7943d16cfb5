#pragma once

#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{
class TextLabel;
}

namespace App::Client::Battle::Graphics::Profiling
{

// Writes how many frames the last second had.
class FramegaugeManager final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<FramegaugeManager>& type);

private:
    void OnUpdate() override;

    Lib::Engine::Ref<Lib::Engine::TextLabel> _text;
    int _shown = -1;
};

}
