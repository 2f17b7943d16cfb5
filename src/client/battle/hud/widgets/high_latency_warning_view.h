/*
 * Pairs a model that reduces the reconnect state to one flag with a view that switches one node by
 * it.
 */
#pragma once

#include "app/reconnect/reconnect_scope.h"
#include "client/battle/hud/a_view.h"
#include "client/battle/hud/hud_names.h"

namespace App::Client::Battle::Views
{

class HighLatencyWarningModel final : public ASceneViewViewModel<Shared::Scopes::ReconnectState>
{
public:
    /* The limit itself counts: a rate of 100 shows the warning, 99 does not. */
    static constexpr int MAX_LATENCY_RATE = 100;

    bool IsWarningShown = false;

    void ApplyState(const std::shared_ptr<Shared::Scopes::ReconnectState>& state) override;
};

class HighLatencyWarningView final : public AView<HighLatencyWarningModel>
{
public:
    static void Describe(TypeBuilder<HighLatencyWarningView>& type);

private:
    void OnViewModelReady() override;
    void DataReadyHandler() override;

    Ref<SceneNode> _warningBody;
};

}
