#include "battle/foundation/register_types.h"

#include "battle/foundation/math/probability.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle
{

void RegisterFoundationTypes(Lib::Engine::TypeTable& types)
{
    types.Add<Lib::Engine::Mathematics::Probability>();
    types.Add<Impl::Shared::Configs::FeedbackView>();
    types.Add<Impl::Shared::Configs::VFxForDuration>();
    types.Add<App::Client::Battle::Audio::AudioKey>();
    types.Add<Impl::Shared::Component::Space::FollowParentModes>();
}

}
