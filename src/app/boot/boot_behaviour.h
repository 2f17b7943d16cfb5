#pragma once

#include "app/boot/boot_loading_stages.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_loading.h"

namespace App::Boot
{

// The start of every role: translations, fonts, configs, then the main scene. Nothing that fails is tried again: a
// client stays on its boot screen, and a battle server ends with code 1.
class BootBehaviour final : public Lib::Engine::SceneBehaviour
{
public:
    // the latest one; none before the first
    std::unique_ptr<IBootLoadingStage> BootLoadingStage;
    Lib::Engine::SceneLoad SceneLoadHandle;
    bool LoadingFailed = false;

    static void Describe(Lib::Engine::TypeBuilder<BootBehaviour>& type);

private:
    void OnStarted() override { StartFiber(*this, Boot()); }

    Lib::Engine::Fiber Boot();
    void Fail();
};

}
