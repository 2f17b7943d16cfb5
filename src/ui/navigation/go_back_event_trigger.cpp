#include "ui/navigation/go_back_event_trigger.h"

#include "engine/input/input.h"

#include <ranges>

namespace Lib::Engine::UI::Navigation
{

void Describe(EnumBuilder<UILayerEnum>& values)
{
    values.Define({VALUE(Scene), VALUE(Screen), VALUE(Modal), VALUE(Tutorial)});
}

std::shared_ptr<Disposable> GoBackEventTrigger::Register(UILayerEnum uiLayer, const Target& target)
{
    _targets[uiLayer].push_back(target);
    return std::make_shared<ActionDisposable>([trigger = Ref<GoBackEventTrigger>(this), uiLayer, target] {
        if (trigger)
            trigger->Unregister(uiLayer, target);
    });
}

void GoBackEventTrigger::Unregister(UILayerEnum uiLayer, const Target& target)
{
    auto& layer = _targets[uiLayer];
    if (auto found = std::ranges::find(layer, target); found != layer.end())
        layer.erase(found);
}

void GoBackEventTrigger::TriggerGoBack()
{
    std::vector<Target> targets;
    for (auto& [_, layer] : _targets)
        targets.insert(targets.end(), layer.begin(), layer.end());

    GoBackEventData eventData;
    for (auto& target : targets | std::views::reverse)
    {
        target(eventData);
        if (!eventData.Propogate)
            return;
    }
}

int GoBackEventTrigger::TargetCount() const
{
    std::size_t count = 0;
    for (auto& [_, layer] : _targets)
        count += layer.size();
    return static_cast<int>(count);
}

void GoBackEventTrigger::OnUpdate()
{
    if (Input::WentDown(Key::Escape))
        TriggerGoBack();
}

void GoBackEventTrigger::Describe(TypeBuilder<GoBackEventTrigger>& type) { type.Define<SceneBehaviour>({}); }

}
