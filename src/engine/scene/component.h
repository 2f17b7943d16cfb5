#pragma once

#include "engine/assets/ref.h"
#include "engine/describe/values.h"

#include <string>

namespace Lib::Engine
{

class SceneNode;
class Transform;
struct ComponentClass;

// A part of exactly one node. Constructors touch nothing but their own members: templates and default
// objects are made outside any scene.
class Component : public Object
{
public:
    // the node's
    const std::string& Name() const override;
    void SetName(std::string name) override;

    SceneNode& Node() const { return *_node; }
    Transform& GetTransform() const;

    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);

    // enabled, and its node active in an open scene
    bool IsOn() const { return _isOn; }

    // the object as functions over described types take it
    WholeObject Whole() const;

    static void Describe(TypeBuilder<Component>& type);

protected:
    explicit Component(bool isBehaviour = false) : _isBehaviour(isBehaviour) {}

private:
    friend class SceneNode;
    friend class SceneChange;
    friend class LifeCycle;

    // For parts of the engine that follow their node without callbacks, as colliders: the component went
    // on or off. Called at once, before any behaviour hears of the change, and must change no nodes.
    virtual void OnSwitched(bool /*isOn*/) {}

    SceneNode* _node = nullptr;
    const ComponentClass* _class = nullptr;
    bool _isEnabled = true;
    bool _isOn = false;
    bool _isEnding = false;
    const bool _isBehaviour;
};

}
