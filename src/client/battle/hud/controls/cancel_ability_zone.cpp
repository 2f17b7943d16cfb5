#include "client/battle/hud/controls/cancel_ability_zone.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"

namespace App::Client::Battle::Views
{

Vector2 CancelAbilityZone::Position() const
{
    const auto corners = RectOf(*this).WorldCorners();
    return Vector2(corners[0] + corners[2]) / 2.0f;
}

float CancelAbilityZone::Radius() const { return RectOf(*this).WorldRect().Width / 2; }

void CancelAbilityZone::Show(bool show) { _image->SetActive(show); }

void CancelAbilityZone::Describe(TypeBuilder<CancelAbilityZone>& type)
{
    type.Define<SceneBehaviour>({FIELD(_image, .Required = true)});
}

}
