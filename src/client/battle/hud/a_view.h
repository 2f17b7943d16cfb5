#pragma once

#include "client/battle/hud/a_view_model.h"
#include "engine/scene/scene_behaviour.h"

#include <memory>

namespace App::Client::Battle::Views
{

// An element of the HUD with a view model of its own. Derived classes describe themselves with SceneBehaviour as their
// base. One that overrides OnEnabled or OnDisabled calls these too.
template <std::derived_from<AViewModel> TViewModel>
class AView : public Lib::Engine::SceneBehaviour
{
public:
    // from its creation on; templates have none
    TViewModel& ViewModel() const { return *_viewModel; }

protected:
    // The view model has new data. That may be before OnViewModelReady.
    virtual void DataReadyHandler() = 0;
    virtual void OnViewModelReady() {}
    virtual void AwakeImpl() {}
    virtual void OnDestroyImpl() {}

    void OnEnabled() override
    {
        if (_viewModel)
            _viewModel->HandleEnable();
    }

    void OnDisabled() override
    {
        if (_viewModel)
            _viewModel->HandleDisable();
    }

private:
    void OnCreated() final
    {
        _viewModel = std::make_unique<TViewModel>();
        _viewModel->DataReady.Add({this, &AView::DataReadyHandler});
        AwakeImpl();
    }

    void OnStarted() final
    {
        if (!_viewModel)
            OnCreated();
        _viewModel->HandleStart();
        OnViewModelReady();
    }

    void OnDestroyed() final
    {
        OnDestroyImpl();
        if (!_viewModel)
            return;
        _viewModel->DataReady.RemoveAll();
        _viewModel->HandleDestroy();
    }

    std::unique_ptr<TViewModel> _viewModel;
};

}
