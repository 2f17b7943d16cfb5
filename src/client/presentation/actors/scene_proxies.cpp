#include "client/presentation/actors/scene_proxies.h"

#include "engine/describe/type_builder.h"
#include "engine/render/light.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/canvas.h"

namespace Mechanic::Battle::Impl::Client
{

void CanvasProxy::FindCanvas() { Canvas = Node().FindComponent<Lib::Engine::Canvas>(); }

void CanvasProxy::Describe(Lib::Engine::TypeBuilder<CanvasProxy>& type)
{
    type.Define<SceneBehaviour>({FIELD(Canvas)});
    type.Needs<Lib::Engine::Canvas>();
    type.AfterLoad<&CanvasProxy::FindCanvas>();
}

void LightProxy::CaptureLight()
{
    // a copy has the values of its original
    if (Light)
        return;
    Light = Node().FindComponent<Lib::Engine::Light>();
    Color = Light->Color;
    ColorIntensity = Light->Intensity;
}

void LightProxy::Describe(Lib::Engine::TypeBuilder<LightProxy>& type)
{
    type.Define<SceneBehaviour>({FIELD(Light), FIELD(Color), FIELD(ColorIntensity)});
    type.Needs<Lib::Engine::Light>();
    type.AfterLoad<&LightProxy::CaptureLight>();
}

}
