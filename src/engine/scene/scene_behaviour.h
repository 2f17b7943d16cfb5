#pragma once

#include "engine/loop/fiber.h"
#include "engine/scene/component.h"

#include <cstdint>

namespace Lib::Engine
{

// A component with callbacks.
//
// Each call is guarded: an exception is logged with this behaviour and ends that call only. A whole
// scene, a copy, a switched-on subtree or an added component is one batch: all OnCreated run before the
// first OnEnabled, each in order of the class's order number, then of the hierarchy.
//
// The callbacks below are private so that nobody calls them by hand; a class that overrides one decides
// for its own subclasses.
//
// Fibers that it starts end when its node goes off, and with the behaviour itself. Switching off the
// behaviour alone ends none.
class SceneBehaviour : public Component, public FiberHost
{
public:
    bool HasStarted() const { return _hasStarted; }

    bool CanRunFibers() const override;
    const ILogContext* FiberContext() const override { return this; }

    static void Describe(TypeBuilder<SceneBehaviour>& type);

protected:
    SceneBehaviour() : Component(true) {}

private:
    friend class FrameCalls;
    friend class LifeCycle;

    // once, when the node is active for the first time, even if the behaviour itself is off
    virtual void OnCreated() {}

    // each time the node and the behaviour are both on
    virtual void OnEnabled() {}

    // once, before the first frame callback
    virtual void OnStarted() {}

    // Each frame while on. These two do nothing but find out that no class overrides them.
    virtual void OnUpdate() { _hasUpdate = false; }
    virtual void OnLateUpdate() { _hasLateUpdate = false; }

    // each time the node or the behaviour went off, also before the end
    virtual void OnDisabled() {}

    // once, and only after OnCreated
    virtual void OnDestroyed() {}

    // sent by the system while the behaviour is on
    virtual void OnPaused(bool /*isPaused*/) {}
    virtual void OnFocusChanged(bool /*hasFocus*/) {}
    virtual void OnQuitting() {}

    std::uint32_t _enabling = 0; // number of the latest OnEnabled, counted over all behaviours
    bool _isCreated = false;
    bool _hasStarted = false;
    bool _isDestroyed = false;
    bool _hasUpdate = true;
    bool _hasLateUpdate = true;
};

}
