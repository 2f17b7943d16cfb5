#pragma once

// Components by which a file shows things to accounts with an A/B flag, or without it. Switchers decide once, before
// other behaviours are created. A flag that no config knows is logged.

#include "engine/scene/scene_behaviour.h"
#include "ui/routing/ui_route.h"

#include <vector>

namespace App::Client::Shared::ABTesting
{

class IABFlagActivated
{
public:
    // switches its own node, by the flags of this moment
    virtual void ActivateByFlag() = 0;

protected:
    ~IABFlagActivated() = default;
};

class AFlagObjectSwitcher : public Lib::Engine::SceneBehaviour, public IABFlagActivated
{
public:
    void ActivateByFlag() final;

    static void Describe(Lib::Engine::TypeBuilder<AFlagObjectSwitcher>& type);

protected:
    void OnCreated() override;

private:
    virtual bool HasFlag() const = 0;

    std::vector<Lib::Engine::Ref<Lib::Engine::SceneNode>> _trueObjects;
    std::vector<Lib::Engine::Ref<Lib::Engine::SceneNode>> _falseObjects;
};

class ABFlagObjectSwitcher final : public AFlagObjectSwitcher
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ABFlagObjectSwitcher>& type);

private:
    void OnCreated() override;
    bool HasFlag() const override;

    std::string _flag; // or its beginning
};

// by any flag that keeps players apart in battle
class HardFlagObjectSwitcher final : public AFlagObjectSwitcher
{
public:
    static void Describe(Lib::Engine::TypeBuilder<HardFlagObjectSwitcher>& type);

private:
    bool HasFlag() const override;
};

// Lets two screens serve one route, for the two sides of a test.
class UIRouteViewABFlagValidator final : public Lib::Engine::SceneBehaviour,
                                         public Lib::Engine::UI::Routing::IUIRouteViewValidator<>
{
public:
    bool IsViewValidForRoute() override;

    static void Describe(Lib::Engine::TypeBuilder<UIRouteViewABFlagValidator>& type);

private:
    std::string _flag;
    bool _expectedFlagValue = false;
};

}
