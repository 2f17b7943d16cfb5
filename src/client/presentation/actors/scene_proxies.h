#pragma once

#include "engine/base/color.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{

class Canvas;
class Light;

}

// What lets systems find parts of the battle's scene. Each fills itself from its node when its file is read.
namespace Mechanic::Battle::Impl::Client
{

class CanvasProxy final : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::Ref<Lib::Engine::Canvas> Canvas;

    static void Describe(Lib::Engine::TypeBuilder<CanvasProxy>& type);

private:
    void FindCanvas();
};

class LightProxy final : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::Ref<Lib::Engine::Light> Light;

    // as authored, whatever the light has now
    Lib::Engine::Color Color;
    float ColorIntensity = 0;

    static void Describe(Lib::Engine::TypeBuilder<LightProxy>& type);

private:
    void CaptureLight();
};

}
