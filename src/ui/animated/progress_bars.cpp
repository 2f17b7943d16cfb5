#include "ui/animated/progress_bars.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"

namespace Lib::Engine::UI
{

void BasicProgressBar::Set(float current, float max) { _bar->SetFillAmount(max == 0 ? 0 : current / max); }

void BasicProgressBar::Describe(TypeBuilder<BasicProgressBar>& type)
{
    type.Define<SceneBehaviour>({FIELD(_bar, .Json = "bar", .Required = true)});
}

void ColoredProgressBar::Set(float current, float max)
{
    BasicProgressBar::Set(current, max);
    const float fill = _bar->FillAmount();
    _bar->SetColor({std::min(2 * (1 - fill), 1.0f), std::min(2 * fill, 1.0f), 0, 1});
}

void ColoredProgressBar::Describe(TypeBuilder<ColoredProgressBar>& type) { type.Define<BasicProgressBar>({}); }

void RadialProgressBar::Init(float value)
{
    const float fill = (Invert ? 1 - value : value) * (1 - PointerThicknessDegrees / 360);
    MainBar->SetFillAmount(fill);
    Pointer->GetTransform().SetEuler({0, 0, fill * (MainBar->IsClockwise() ? -360.0f : 360.0f)});
}

void RadialProgressBar::Describe(TypeBuilder<RadialProgressBar>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(MainBar, .Required = true),
        FIELD(Pointer, .Required = true),
        FIELD(PointerThicknessDegrees),
        FIELD(Invert),
    });
}

}
