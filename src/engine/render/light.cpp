#include "engine/render/light.h"

#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Lib::Engine
{

static std::vector<Light*>& Enabled()
{
    static auto& lights = *new std::vector<Light*>;
    return lights;
}

Light::~Light() { std::erase(Enabled(), this); }

void Light::OnSwitched(bool isOn)
{
    std::erase(Enabled(), this);
    if (isOn)
        Enabled().push_back(this);
}

Light* Light::Brightest()
{
    auto brightness = [](const Light* light) {
        return (light->Color.R + light->Color.G + light->Color.B) * light->Intensity;
    };
    return Enabled().empty() ? nullptr : std::ranges::max(Enabled(), {}, brightness);
}

void Describe(EnumBuilder<LightShadows>& values) { values.Define({VALUE(None), VALUE(Hard), VALUE(Soft)}); }

void Light::Describe(TypeBuilder<Light>& type)
{
    type.Define<Component>({FIELD(Color), FIELD(Intensity), FIELD(Shadows)});
    type.OnePerNode();
}

}
