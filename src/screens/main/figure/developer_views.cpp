#include "screens/main/figure/developer_views.h"

#include "app/meta/meta_facade.h"
#include "config/app_settings/app_settings.h"
#include "config/app_settings/build_tag.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/input/input.h"
#include "engine/physics2d/scene_collider3d.h"
#include "engine/render/camera.h"
#include "engine/scene/transform.h"
#include "engine/ui/text_label.h"
#include "telemetry/client/client_statistics_initializer.h"
#include "ui/modals/debug_connect_modal_view.h"
#include "ui/modals/modal_manager.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using UI::ModalWindows::DebugConnectModalView;

void ADeveloperLabel::OnStarted()
{
#ifdef NDEBUG
    Node().SetActive(false);
#else
    Node().FindComponent<TextLabel>()->SetCaption(Wording());
#endif
}

std::string BuildTagView::Wording() const { return "Тег билда: " + Settings::BuildTag::GetTag(); }

std::string ServerNameView::Wording() const { return MetaFacade::Current().GetCurrentServerName(); }

std::string StatUriView::Wording() const
{
    const auto chosen = Settings::AppSettings::GetStatisticsServerUriOverride();
    return "Stats: " + (Trim(chosen).empty()
                            ? Statistics::Client::ClientStatisticsInitializer::Instance().Config().EndpointUri
                            : chosen);
}

static bool IsMouseOnTarget()
{
    constexpr float reach = 10;
    const auto camera = Camera::Main();
    if (!camera)
        return false;
    const auto ray = camera->ScreenPointToRay(Input::MousePosition());
    const auto hit = PickCapsule(ray.Origin, ray.Direction, -1);
    return hit && hit->Name() == DebugMenuSpawner::TARGET_NAME &&
           glm::distance(ray.Origin, hit->GetTransform().Position()) - hit->FindComponent<SceneCollider3D>()->Radius <=
               reach;
}

void DebugMenuSpawner::OnUpdate()
{
    CheckMobileTrigger();
    CheckEditorTrigger();
}

void DebugMenuSpawner::CheckMobileTrigger()
{
    if (Input::Touches().size() == 4)
        ShowDebugMenu();
}

void DebugMenuSpawner::CheckEditorTrigger()
{
    if (Input::WentDown(MouseButton::Left))
    {
        _hitCounter = IsMouseOnTarget() ? _hitCounter + 1 : 0;
        if (SpawnConditionsReached())
            ShowDebugMenu();
    }
    if (Input::WentDown(Key::End))
        ShowDebugMenu();
}

void DebugMenuSpawner::ShowDebugMenu()
{
    auto& windows = UI::ModalWindows::ModalManager::Instance();
    if (DebugConnectModalView::IsDeveloper && !windows.HasSettingShownOrInQueue<DebugConnectModalView::Setting>())
        windows.AddForShowing(std::make_shared<DebugConnectModalView::Setting>());
}

void ADeveloperLabel::Describe(TypeBuilder<ADeveloperLabel>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<TextLabel>();
}

void BuildTagView::Describe(TypeBuilder<BuildTagView>& type) { type.Define<ADeveloperLabel>({}); }
void ServerNameView::Describe(TypeBuilder<ServerNameView>& type) { type.Define<ADeveloperLabel>({}); }
void StatUriView::Describe(TypeBuilder<StatUriView>& type) { type.Define<ADeveloperLabel>({}); }
void DebugMenuSpawner::Describe(TypeBuilder<DebugMenuSpawner>& type) { type.Define<SceneBehaviour>({}); }

}
