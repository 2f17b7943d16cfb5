#include "app/scenes/scene_resolver.h"

#include "app/scenes/scene_load_handles.h"
#include "core/bus/message_pub_sub.h"
#include "engine/base/release_later.h"
#include "engine/loop/guard.h"
#include "ui/modals/loading_screen_view.h"
#include "ui/modals/modal_manager.h"

namespace Lib::Scene
{

using namespace Engine;
using namespace UI::ModalWindows;
using Basis::MessagePubSub;

void SceneResolver::Resolve(const FacadePtr& next)
{
    DisposePendingFacade();
    _pendingFacade = next;
    MessagePubSub::Instance().Publish<SceneResolveStartedMessage>({next});
    _transition.Dispose();

    _load = std::make_shared<AggregateSceneLoadHandle>(next->GetSceneLoadQueue());
    _load->OnCompleted.Add({this, &SceneResolver::OnScenesActivated});

    // a window that fails to go must not keep the loading screen away: it alone activates the scenes
    Guard(nullptr, [] { ModalManager::Instance().HideAll(); });
    LoadingScreenView::Show(_load);
}

void SceneResolver::DisposePendingFacade()
{
    if (auto load = std::exchange(_load, nullptr))
        load->Abandon();
    if (auto facade = std::exchange(_pendingFacade, nullptr))
    {
        facade->Dispose();
        ReleaseLater(std::move(facade));
    }
}

void SceneResolver::OnScenesActivated()
{
    const auto facade = _pendingFacade;
    const auto load = std::exchange(_load, nullptr);

    Guard(nullptr, [&] { _holder.ReplaceScene(facade); });
    _transition = facade->Transitioned.Add({this, &SceneResolver::Resolve});
    _pendingFacade = nullptr;
    Guard(nullptr, [&] { MessagePubSub::Instance().Publish<SceneResolvedMessage>({facade}); });

    for (auto& scene : OpenScenes())
        if (scene->Name() == facade->SceneName())
            SetActiveScene(*scene);
    facade->OnResolved();
}

}
