#include "client/presentation/profiling/framegauge_manager.h"

#include "app/client/last_second_frame_rate_component.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/text_label.h"

namespace App::Client::Battle::Graphics::Profiling
{

using namespace Lib::Engine;

void FramegaugeManager::OnUpdate()
{
    const int rate = int(Node().FindComponent<LastSecondFrameRateComponent>()->GetFPS());
    if (std::exchange(_shown, rate) != rate)
        _text->SetCaption(Format("{0} FPS", rate));
}

void FramegaugeManager::Describe(TypeBuilder<FramegaugeManager>& type)
{
    type.Needs<LastSecondFrameRateComponent>();
    type.Define<SceneBehaviour>({FIELD(_text, .Required = true)});
}

}
