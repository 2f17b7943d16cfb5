#include "client/presentation/loot/loot_icon.h"

#include "client/battle/facade/battle_facade.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Lib::Engine;

void LootIconContainerProxy::Describe(TypeBuilder<LootIconContainerProxy>& type)
{
    type.Define<SceneBehaviour>({FIELD(LootIconBlueprint, .Required = true)});
}

void LootIconButton::OnPointerDown(PointerEvent& event)
{
    Button::OnPointerDown(event);
    OnPointerClick(event);
    event.MayClick = false;
}

void LootIconButton::Describe(TypeBuilder<LootIconButton>& type) { type.Define<Button>({}); }

void LootIconViewProxy::Init(std::uint32_t identity, Ref<Sprite> sprite, const Color& color, float cooldownDuration)
{
    _identity = identity;
    _cooldownDuration = cooldownDuration;
    _icon->SetSprite(std::move(sprite));
    _grade->SetColor(color);
    SetActive(false);
}

void LootIconViewProxy::SetActive(bool isActive, ItemComparison comparison)
{
    _better->SetActive(isActive && comparison == ItemComparison::Better);
    _worse->SetActive(isActive && comparison == ItemComparison::Worse);
    if (isActive)
        _root->SetActive(true);
    else
        StopCoolDown();
}

void LootIconViewProxy::StartCoolDown()
{
    _cooldownTimer = 0;
    _cooldownImage->SetFillAmount(1);
    _root->SetActive(true);
    _isAutoLooting = true;
}

void LootIconViewProxy::StopCoolDown()
{
    _cooldownTimer = 0;
    _cooldownImage->SetFillAmount(0);
    _root->SetActive(false);
    _isAutoLooting = false;
}

bool LootIconViewProxy::IsActive() const { return _root->IsActiveInHierarchy(); }

Vector2 LootIconViewProxy::GetIconSize() const
{
    const Rect area = RectOf(*_highPrioritySmallButton).WorldRect();
    return {area.Width, area.Height};
}

void LootIconViewProxy::OnCreated()
{
    for (auto& button : {_highPrioritySmallButton, _lowPriorityBigButton})
        button->OnClick().Add({this, &LootIconViewProxy::OnButtonPressed});
}

void LootIconViewProxy::OnUpdate()
{
    if (!_isAutoLooting)
        return;
    _cooldownTimer += static_cast<float>(Clock::Delta());
    _cooldownImage->SetFillAmount(1 - _cooldownTimer / _cooldownDuration);
}

void LootIconViewProxy::OnButtonPressed() const
{
    if (auto* facade = App::Client::Battle::BattleFacade::Find())
        facade->CollectLoot(_identity);
}

void LootIconViewProxy::Describe(TypeBuilder<LootIconViewProxy>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_highPrioritySmallButton, .Required = true),
        FIELD(_lowPriorityBigButton, .Required = true),
        FIELD(_icon, .Required = true),
        FIELD(_grade, .Required = true),
        FIELD(_root, .Required = true),
        FIELD(_cooldownImage, .Required = true),
        FIELD(_better, .Required = true),
        FIELD(_worse, .Required = true),
    });
}

}
