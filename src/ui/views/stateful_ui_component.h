#pragma once

#include "engine/base/checked.h"
#include "engine/base/disposable.h"
#include "engine/scene/scene_behaviour.h"

#include <memory>

namespace Lib::Engine::UI
{

class IUIComponentModel : public Disposable
{
public:
    // its component was
    virtual void OnEnabled() = 0;
    virtual void OnDisabled() = 0;
};

// A presenter that owns a model and follows state only while it is on. It subscribes for the first time at its start,
// when all of its scene is created and enabled.
//
// A subclass's description names SceneBehaviour as the base.
template <std::derived_from<IUIComponentModel> TModel>
class StatefulUIComponent : public SceneBehaviour
{
protected:
    TModel& Model() const { return Deref(_model); }

    virtual std::shared_ptr<TModel> CreateModel() = 0;
    virtual void SubscribeToState(CompositeDisposable& disposables) = 0;

    virtual void AwakeImpl() {}
    virtual void StartImpl() {}
    virtual void OnEnableImpl() {}
    virtual void OnDisableImpl() {}
    virtual void OnDestroyImpl() {}

    CompositeDisposable DisposeOnDisable;
    CompositeDisposable DisposeOnDestroy;

private:
    void OnCreated() final
    {
        _model = CreateModel();
        AwakeImpl();
    }

    void OnEnabled() final
    {
        Model().OnEnabled();
        OnEnableImpl();
        if (_started)
            SubscribeIfOn();
    }

    void OnStarted() final
    {
        StartImpl();
        _started = true;
        SubscribeIfOn();
    }

    // the hook before may have switched it off
    void SubscribeIfOn()
    {
        if (IsOn())
            SubscribeToState(DisposeOnDisable);
    }

    void OnDisabled() final
    {
        DisposeOnDisable.Clear();
        Model().OnDisabled();
        OnDisableImpl();
    }

    void OnDestroyed() final
    {
        DisposeOnDestroy.Dispose();
        Model().Dispose();
        OnDestroyImpl();
    }

    std::shared_ptr<TModel> _model;
    bool _started = false;
};

}
