#include "battle/foundation/model/view_templates.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void FeedbackView::Describe(Lib::Engine::TypeBuilder<FeedbackView>& type)
{
    type.Define<Lib::Engine::Component>({FIELD(FadeOutTime), FIELD(DestroyAfterFadeout)});
}

void StatusFeedbackView::Describe(Lib::Engine::TypeBuilder<StatusFeedbackView>& type)
{
    type.Define<Lib::Engine::Component>({FIELD(VfxAttachPlace, .Json = "_vfxAttachPlace")});
}

void VFxForDuration::Describe(Lib::Engine::TypeBuilder<VFxForDuration>& type)
{
    type.Define<Lib::Engine::Component>({FIELD(TimeToLive)});
}

void VfxMannequin::Describe(Lib::Engine::TypeBuilder<VfxMannequin>& type)
{
    type.Define<Lib::Engine::Component>({FIELD(Mannequin), FIELD(_dictionary)});
}

}

namespace Mechanic::Battle::Impl::Shared::Component::Effect
{

void Describe(Lib::Engine::EnumBuilder<VfxAttachPlace>& values)
{
    values.Define({VALUE(None), VALUE(Origin), VALUE(Head), VALUE(HandLeft), VALUE(HandRight), VALUE(Pelvis),
                   VALUE(LegLeft), VALUE(LegRight)});
}

}

namespace App::Client::Battle::Audio
{

void AudioKey::Describe(Lib::Engine::TypeBuilder<AudioKey>& type) { type.Define<Lib::Engine::Asset>({}); }

}
