/*
 * Shows a warning while the reconnect state reports high latency: ApplyState works out the flag,
 * and DataReadyHandler passes it on to the body.
 */
#include "client/battle/hud/widgets/high_latency_warning_view.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"

namespace App::Client::Battle::Views
{

void HighLatencyWarningModel::ApplyState(const std::shared_ptr<Shared::Scopes::ReconnectState>& state)
{
    // Without a state the last flag stays.
    if (!state)
        return;
    IsWarningShown = state->LatencyRate >= MAX_LATENCY_RATE;
    InvokeDataReady();
}

// Hidden until the first data arrive.
void HighLatencyWarningView::OnViewModelReady() { _warningBody->SetActive(false); }

void HighLatencyWarningView::DataReadyHandler() { _warningBody->SetActive(ViewModel().IsWarningShown); }

void HighLatencyWarningView::Describe(TypeBuilder<HighLatencyWarningView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_warningBody, .Required = true)});
}

}
