#pragma once

#include "client/battle/hud/hud_names.h"
#include "client/presentation/teams/update_teammate_system.h"

namespace Lib::Engine::ECS
{
class EntityManager;
class SceneNodeEntity;
}

namespace Lib::Engine::UI
{
class UIScaleAnimation;
}

namespace App::Client::Battle::Views
{

using TeammateStatus = Mechanic::Battle::Impl::Client::System::Teams::TeammateInfo::TeammateStatus;

// Stands in for a teammate's class icon while he needs help.
class TeammateStatusIcon final : public SceneBehaviour
{
public:
    enum class Mode : std::int32_t
    {
        None = 0,
        Attacked = 10,
        NeedRaise = 20
    };

    void SetMode(TeammateStatus status, bool attackedByPlayerOrBossRecently);

    static void Describe(TypeBuilder<TeammateStatusIcon>& type);

private:
    Ref<SceneNode> _needRaise;
    Ref<SceneNode> _attacked;
    Ref<Lib::Engine::UI::UIScaleAnimation> _attackedAnimation;
    Ref<SceneNode> _classIcon; // may be none
};

class StatusItemButtonView final : public SceneBehaviour
{
public:
    void Init(Ref<Sprite> sprite);

    static void Describe(TypeBuilder<StatusItemButtonView>& type);

private:
    Ref<Image> _image;
};

// The row of status icons above an actor.
class StatusContainerProxy final : public SceneBehaviour
{
public:
    // The icon's link to its entity in that world; whoever keeps it gives the node back to the pool. None while the row
    // is hidden.
    Ref<Lib::Engine::ECS::SceneNodeEntity> TryCreateStatusIcon(const Lib::Engine::ECS::EntityManager& entities,
                                                               Ref<Sprite> iconSprite);

    // Before the row is hidden: that would end the icons' entities. Their statuses count as without icon again.
    void ReturnStatusIcons(Lib::Engine::ECS::EntityManager& entities);

    static void Describe(TypeBuilder<StatusContainerProxy>& type);

private:
    Ref<StatusItemButtonView> _statusItemViewBlueprint;
    Ref<RectTransform> _rootTransform;
};

}
