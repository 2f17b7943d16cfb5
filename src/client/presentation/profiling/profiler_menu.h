#pragma once

#include "client/presentation/profiling/profiler_toggles.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/ui/controls/button.h"

#include <vector>

namespace Lib::Engine
{
class TextLabel;
}

namespace App::Client::Battle::Graphics::Profiling
{

// A panel of switches for developers, over the battle. The End key opens and closes it, and so do four fingers that are
// held still.
class ProfilerMenu final : public Lib::Engine::SceneBehaviour
{
public:
    struct ProfilerButton
    {
        Lib::Engine::Ref<Lib::Engine::Button> Button;
        std::function<void()> RefreshText;
    };

    // Places it behind those that are there, eight in a row.
    Lib::Engine::Button& AddButton(std::function<void()> buttonAction,
                                   std::function<void(Lib::Engine::TextLabel& label)> updateTextAction);

    static void Describe(Lib::Engine::TypeBuilder<ProfilerMenu>& type);

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate() override;

    void Add(const ProfilerToggle& toggle);
    void AddButtons();
    void Toggle();

    Lib::Engine::Ref<Lib::Engine::SceneNode> _root;
    Lib::Engine::Ref<Lib::Engine::Button> _buttonBlueprint;
    std::vector<ProfilerButton> _buttons;
    bool _showStateChanged = false; // until a finger is lifted
};

}
