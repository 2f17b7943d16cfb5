#include "client/presentation/equipment/attachment_components.h"

#include "engine/describe/type_builder.h"

using namespace Lib::Engine;

namespace App::Client::Battle::Views::Equipment::Attachment
{

void AAttachment::Describe(TypeBuilder<AAttachment>& type) { type.Define<SceneBehaviour>({}); }

void SkinnedMeshAttachment::Describe(TypeBuilder<SkinnedMeshAttachment>& type)
{
    type.Define<AAttachment>({FIELD(_rootBonePath), FIELD(_bonePaths)});
}

void CollarAttachment::Describe(TypeBuilder<CollarAttachment>& type) { type.Define<SkinnedMeshAttachment>({}); }
void BodyAttachment::Describe(TypeBuilder<BodyAttachment>& type)
{
    type.Define<SkinnedMeshAttachment>({FIELD(Collar)});
}
void HeadAttachment::Describe(TypeBuilder<HeadAttachment>& type) { type.Define<SkinnedMeshAttachment>({}); }
void LegsAttachment::Describe(TypeBuilder<LegsAttachment>& type) { type.Define<SkinnedMeshAttachment>({}); }
void WingsAttachment::Describe(TypeBuilder<WingsAttachment>& type) { type.Define<AAttachment>({}); }

void WeaponAttachment::Describe(TypeBuilder<WeaponAttachment>& type)
{
    type.Define<AAttachment>({FIELD(TwoHandedWeapon), FIELD(AttachToLeftHand), FIELD(SecondaryHandView)});
}

}
