#include "client/presentation/equipment/attachment_points.h"

#include "engine/describe/type_builder.h"

using namespace Lib::Engine;

namespace App::Client::Battle::Views::Equipment::Attachment
{

void AttachmentPoint::Describe(TypeBuilder<AttachmentPoint>& type) { type.Define<SceneBehaviour>({}); }
void BodyAttachmentPoint::Describe(TypeBuilder<BodyAttachmentPoint>& type) { type.Define<AttachmentPoint>({}); }
void HeadAttachmentPoint::Describe(TypeBuilder<HeadAttachmentPoint>& type) { type.Define<AttachmentPoint>({}); }
void LegsAttachmentPoint::Describe(TypeBuilder<LegsAttachmentPoint>& type) { type.Define<AttachmentPoint>({}); }
void CollarAttachmentPoint::Describe(TypeBuilder<CollarAttachmentPoint>& type) { type.Define<AttachmentPoint>({}); }
void WeaponAttachmentPoint::Describe(TypeBuilder<WeaponAttachmentPoint>& type) { type.Define<AttachmentPoint>({}); }

}
