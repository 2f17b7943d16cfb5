#pragma once

#include "engine/base/vectors.h"
#include "engine/scene/scene_behaviour.h"

#include <string_view>

// What the tutorial shows. It runs in the player's own process, so its server reaches them directly.
namespace Mechanic::Battle::Tutorial
{

class ShowBannerStage;

// A picture with a text. It finishes its stage when it is closed, or after the stage's time.
class ATutorialBanner : public Lib::Engine::SceneBehaviour
{
public:
    virtual void Show(const ShowBannerStage& stage) = 0;

    static void Describe(Lib::Engine::TypeBuilder<ATutorialBanner>& type);
};

// The bubble with a stage's hint.
class ATutorialText : public Lib::Engine::SceneBehaviour
{
public:
    virtual void SetText(std::string_view localizationKey) = 0;
    virtual void Hide() = 0;

    static void Describe(Lib::Engine::TypeBuilder<ATutorialText>& type);
};

// Where the player is to go. Hidden until its stage.
class PointMarker final : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::Vector2 MapPosition() const;

    void Activate(float radius);
    void Deactivate();

    static void Describe(Lib::Engine::TypeBuilder<PointMarker>& type);

private:
    void OnCreated() override { Deactivate(); }

    // of radius 1
    Lib::Engine::Ref<Lib::Engine::SceneNode> _view;
};

// Shown for a while where an opponent appears.
class SpawnVfx final : public Lib::Engine::SceneBehaviour
{
public:
    float DestroyTime = 5;

    static void Describe(Lib::Engine::TypeBuilder<SpawnVfx>& type);

private:
    void OnEnabled() override;
    void OnUpdate() override;

    double _enableTime = 0;
};

}
