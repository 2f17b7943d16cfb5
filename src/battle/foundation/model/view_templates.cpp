#include "battle/foundation/model/view_templates.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

void FeedbackView::Describe(Lib::Engine::TypeBuilder<FeedbackView>& type)
{
    type.Define<Lib::Engine::Component>({FIELD(FadeOutTime), FIELD(DestroyAfterFadeout)});
}

void VFxForDuration::Describe(Lib::Engine::TypeBuilder<VFxForDuration>& type)
{
    type.Define<Lib::Engine::Component>({FIELD(TimeToLive)});
}

}

namespace App::Client::Battle::Audio
{

void AudioKey::Describe(Lib::Engine::TypeBuilder<AudioKey>& type) { type.Define<Lib::Engine::Asset>({}); }

}
