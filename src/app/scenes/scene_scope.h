#pragma once

#include "meta/names.h"

#include <concepts>
#include <memory>

namespace Lib::Scene
{

// Shows the state of a scope. It is also a Receiver or a scene object.
template <class TState>
class ISceneView
{
public:
    virtual ~ISceneView() = default;

    virtual void ApplyState(const std::shared_ptr<TState>& state) = 0;
};

// A scope of any state.
class ASceneScope
{
public:
    virtual ~ASceneScope() = default;
};

// One record that a facade offers to the views of its scenes.
template <class TState>
class ISceneScope : public ASceneScope
{
public:
    virtual const Mechanic::Meta::StateProperty<TState>& StateProperty() const = 0;
    TState& State() const { return *StateProperty().Value(); }

    // The view gets the state at once, and again after each change.
    template <std::derived_from<ISceneView<TState>> TView>
    void BindView(TView& view) const
    {
        const auto apply = ApplierOf(view);
        apply(StateProperty().Value());
        StateProperty().Subscribe(apply);
    }

    template <std::derived_from<ISceneView<TState>> TView>
    void UnbindView(TView& view) const
    {
        StateProperty().Unsubscribe(ApplierOf(view));
    }

private:
    template <class TView>
    static Engine::Delegate<void(const std::shared_ptr<TState>&)> ApplierOf(TView& view)
    {
        return {&view, &ISceneView<TState>::ApplyState};
    }
};

// Its owner changes the record in place and then calls FireState.
template <class TState>
class SceneScope : public ISceneScope<TState>
{
public:
    explicit SceneScope(std::shared_ptr<TState> state = std::make_shared<TState>()) : _state(std::move(state)) {}

    const Mechanic::Meta::StateProperty<TState>& StateProperty() const final { return _state; }
    void FireState() const { _state.Fire(); }

private:
    const Basis::ReactiveProperty<std::shared_ptr<TState>> _state;
};

}
