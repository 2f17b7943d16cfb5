#pragma once

#include "engine/base/disposable.h"
#include "engine_support/scene/engine_singleton.h"
#include "ui/navigation/i_go_back_event_target.h"

#include <map>
#include <vector>

namespace Lib::Engine::UI::Navigation
{

// Hands the back key to its targets until one stops it: the highest layer first, within a layer the latest.
class GoBackEventTrigger final : public EngineSingleton<GoBackEventTrigger>
{
public:
    static bool AllowAutoCreate() { return true; }

    // The target is a scene object or a Receiver, and is not kept alive. One that registers twice is called twice.
    template <std::derived_from<IGoBackEventTarget> T>
    std::shared_ptr<Disposable> Register(UILayerEnum uiLayer, T& target)
    {
        return Register(uiLayer, Target(&target, &IGoBackEventTarget::GoBack));
    }

    // One press. It goes to those who are registered when it begins; a target's error ends it.
    void TriggerGoBack();

    int TargetCount() const;

    static void Describe(TypeBuilder<GoBackEventTrigger>& type);

private:
    using Target = Delegate<void(GoBackEventData&)>;

    void OnUpdate() override;

    std::shared_ptr<Disposable> Register(UILayerEnum uiLayer, const Target& target);
    void Unregister(UILayerEnum uiLayer, const Target& target);

    std::map<UILayerEnum, std::vector<Target>> _targets;
};

}
