#include "client/presentation/actors/friend_foe_color.h"

#include "engine/describe/type_builder.h"
#include "engine/render/renderer.h"

using namespace Lib::Engine;

namespace Mechanic::Battle::Impl::Client
{

Color AFriendFoeColorComponent::GetColorByRelationship(Relationship relationship) const
{
    switch (relationship)
    {
    case Relationship::Neutral:
        return _neutralColor;
    case Relationship::Friend:
        return _friendColor;
    case Relationship::Foe:
        return _foeColor;
    default:
        throw OutOfRangeError("Specified argument was out of the range of valid values.", "relationship");
    }
}

void AFriendFoeColorComponent::Describe(TypeBuilder<AFriendFoeColorComponent>& type)
{
    type.Define<SceneBehaviour>({FIELD(_renderer), FIELD(_neutralColor), FIELD(_friendColor), FIELD(_foeColor)});
}

void FriendFoeColorProxy::Init(Relationship relationship)
{
    if (relationship == _currentRelationship)
        return;
    SetColor(GetColorByRelationship(relationship));
    _currentRelationship = relationship;
}

void FriendFoeColorProxy::SetColor(const Color& color)
{
    Renderer()->OwnMaterial()->SetColor(ShaderPropertyId(_colorName), color);
}

void FriendFoeColorProxy::Describe(TypeBuilder<FriendFoeColorProxy>& type)
{
    type.Define<AFriendFoeColorComponent>({FIELD(_colorName)});
}

}
