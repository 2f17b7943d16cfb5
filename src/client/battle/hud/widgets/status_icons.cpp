#include "client/battle/hud/widgets/status_icons.h"

#include "battle/foundation/components/view_components.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"
#include "engine_support/pooling/object_pool.h"
#include "ui/effects/ui_scale_animation.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;
using Pooling::ObjectPool;

void TeammateStatusIcon::SetMode(TeammateStatus status, bool attackedByPlayerOrBossRecently)
{
    const auto mode = status == TeammateStatus::KnockedDown ? Mode::NeedRaise
                      : attackedByPlayerOrBossRecently      ? Mode::Attacked
                                                            : Mode::None;

    _attacked->SetActive(mode == Mode::Attacked);
    _needRaise->SetActive(mode == Mode::NeedRaise);
    if (_classIcon)
        _classIcon->SetActive(mode == Mode::None);

    if (mode == Mode::Attacked)
        _attackedAnimation->Play(false);
    else
        _attackedAnimation->Stop();
}

void TeammateStatusIcon::Describe(TypeBuilder<TeammateStatusIcon>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_needRaise, .Required = true),
        FIELD(_attacked, .Required = true),
        FIELD(_attackedAnimation, .Required = true),
        FIELD(_classIcon),
    });
}

void StatusItemButtonView::Init(Ref<Sprite> sprite) { _image->SetSprite(sprite); }

void StatusItemButtonView::Describe(TypeBuilder<StatusItemButtonView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_image, .Json = "image", .Required = true)});
    type.Needs<ECS::SceneNodeEntity>();
}

Ref<ECS::SceneNodeEntity> StatusContainerProxy::TryCreateStatusIcon(const ECS::EntityManager& entities,
                                                                    Ref<Sprite> iconSprite)
{
    if (!_rootTransform->Node().IsActiveInHierarchy())
        return nullptr;

    auto& view = ObjectPool::Take(_statusItemViewBlueprint, &_rootTransform->Node());
    view.Init(iconSprite);

    if (auto link = view.Node().FindComponent<ECS::SceneNodeEntity>(); entities.Exists(link->Entity()))
        return link;
    ObjectPool::ReturnOrDestroy(view.Node());
    return nullptr;
}

void StatusContainerProxy::ReturnStatusIcons(ECS::EntityManager& entities)
{
    namespace Marks = Mechanic::Battle::Impl::Client::Component;
    auto& row = _rootTransform->Node();
    for (int i = row.ChildCount(); i-- > 0;)
    {
        auto& icon = row.Child(i);
        auto link = icon.FindComponent<ECS::SceneNodeEntity>();
        if (auto* parent = link ? entities.Find<Marks::ParentComponent>(link->Entity()) : nullptr)
            entities.Remove<Marks::TagHasChildComponent>(parent->Value);
        ObjectPool::ReturnOrDestroy(icon);
    }
}

void StatusContainerProxy::Describe(TypeBuilder<StatusContainerProxy>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_statusItemViewBlueprint, .Required = true),
        FIELD(_rootTransform, .Required = true),
    });
}

}
