#pragma once

#include "app/scenes/scene_scope.h"
#include "engine/base/disposable.h"

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace Lib::Scene
{

class ISceneFacade;
using FacadePtr = std::shared_ptr<ISceneFacade>;

// One stay of the client, in the menus or in a battle: its scenes and all that lives as long.
class ISceneFacade : public Engine::Disposable
{
public:
    // Ends the stay, with the next facade. Somebody listens from just before OnResolved until it is raised.
    Engine::EventList<const FacadePtr&> Transitioned;

    // of the main scene
    virtual std::string_view SceneName() const = 0;

    // in the order of loading
    virtual std::vector<std::string> GetSceneLoadQueue() const = 0;

    template <class TState>
    ISceneScope<TState>* GetScope()
    {
        return static_cast<ISceneScope<TState>*>(FindScope(typeid(TState)));
    }

    // The scenes are active: is there something to show?
    virtual bool CanHideLoading() const = 0;

    // It has become the current one.
    virtual void OnSceneLoaded() = 0;

    // The switch is complete: the moment for a transition that came too early.
    virtual void OnResolved() {}

protected:
    // the ISceneScope of exactly that state
    virtual ASceneScope* FindScope(const std::type_info& state) = 0;
};

class ISceneHolder
{
public:
    virtual ~ISceneHolder() = default;

    virtual void ReplaceScene(const FacadePtr& facade) = 0;
};

struct SceneResolveStartedMessage
{
    FacadePtr NextFacade;
};

struct SceneResolvedMessage
{
    FacadePtr Facade;
};

}
