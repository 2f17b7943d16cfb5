#pragma once

#include "app/scenes/scene_scope.h"
#include "client/battle/facade/battle_facade.h"
#include "engine/base/event_list.h"
#include "engine/base/receiver.h"

namespace App::Client::Battle::Views
{

// What one view of the HUD shows. Its view tells it of its life.
class AViewModel : public Lib::Engine::Receiver
{
public:
    virtual ~AViewModel() = default;

    // It has taken a new state into its fields.
    Lib::Engine::EventList<> DataReady;

    virtual void HandleStart() = 0;
    virtual void HandleEnable() = 0;
    virtual void HandleDisable() = 0;
    virtual void HandleDestroy() = 0;

protected:
    void InvokeDataReady() { DataReady.Raise(); }
};

// Follows the battle's scope of that state while its view is on. Outside a battle it gets no state.
template <class TState>
class ASceneViewViewModel : public AViewModel, public Lib::Scene::ISceneView<TState>
{
public:
    // none outside a battle
    static BattleFacade* Facade() { return BattleFacade::Find(); }

    void HandleStart() override
    {
        TryBind();
        OnStart();
    }
    void HandleEnable() override { TryBind(); }
    void HandleDisable() override { TryUnbind(); }
    void HandleDestroy() override
    {
        TryUnbind();
        OnStop();
    }

protected:
    // The first state may come before OnStart.
    virtual void OnStart() {}
    virtual void OnStop() {}

private:
    static Lib::Scene::ISceneScope<TState>* FindScope()
    {
        auto* facade = Facade();
        return facade ? facade->template GetScope<TState>() : nullptr;
    }

    void TryBind()
    {
        auto* scope = _bound ? nullptr : FindScope();
        if (!scope)
            return;
        _bound = true;
        scope->BindView(*this);
    }

    void TryUnbind()
    {
        auto* scope = _bound ? FindScope() : nullptr;
        if (scope)
            scope->UnbindView(*this);
        _bound = false;
    }

    bool _bound = false;
};

}
