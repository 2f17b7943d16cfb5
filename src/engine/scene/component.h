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

    // Destroy was asked for it, its node or one above. It lives on until the frame's destructions.
    bool IsAwaitingEnd() const;

    // the object as functions over described types take it
    WholeObject Whole() const;

    static void Describe(TypeBuilder<Component>& type);

protected:
    explicit Component(bool isBehaviour = false) : _isBehaviour(isBehaviour) {}

    // from now on OnNodeChanged is called
    void FollowNode();

private:
    friend class SceneNode;
    friend class SceneChange;
    friend class LifeCycle;

    // For parts of the engine that follow their node without callbacks, as colliders: the component went
    // on or off. Called at once, before any behaviour hears of the change, and must change no nodes.
    virtual void OnSwitched(bool /*isOn*/) {}

    // The node moved for the first time since its matrix was read, got another layer, or awaits its end. Must change no
    // nodes either.
    virtual void OnNodeChanged() {}

    SceneNode* _node = nullptr;
    const ComponentClass* _class = nullptr;
    bool _isEnabled = true;
    bool _isOn = false;
    bool _isEnding = false;
    bool _isAwaitingEnd = false;
    const bool _isBehaviour;
};

}
