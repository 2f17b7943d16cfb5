/*
 * Tells the engine's TypeTable which types the battle's foundation describes: animations, effect
 * templates, audio, following modes and the player's data. It also holds the description of
 * AppearTimes.
 */
#include "battle/foundation/register_types.h"

#include "battle/foundation/audio/audio_database.h"
#include "battle/foundation/components/animations.h"
#include "battle/foundation/model/appear_times.h"
#include "battle/foundation/model/player_data.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/foundation/space/transform_component.h"
#include "core/math/probability.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle
{

void Impl::Shared::Configs::AppearTimes::Describe(Lib::Engine::TypeBuilder<AppearTimes>& type)
{
    // These two members are all that is described of AppearTimes; a new one needs its own FIELD
    // here.
    type.Define<Lib::Engine::SceneBehaviour>({
        FIELD(AppearAnimationLifeTime),
        FIELD(AppearEndBlueprintLifeTime),
    });
}

void RegisterFoundationTypes(Lib::Engine::TypeTable& types)
{
    // Every type is named by hand, so a newly described one has to be added to this list as well.
    types.Add<Lib::Engine::Mathematics::Probability>();
    types.Add<Impl::Shared::Animations::Weapons>();
    types.Add<Impl::Shared::Animations::Ability>();
    types.Add<Impl::Shared::Animations::Casting>();
    types.Add<Impl::Shared::Configs::FeedbackView>();
    types.Add<Impl::Shared::Configs::StatusFeedbackView>();
    types.Add<Impl::Shared::Configs::VFxForDuration>();
    types.Add<Impl::Shared::Configs::AppearTimes>();
    types.Add<Impl::Shared::Configs::VfxMannequin>();
    types.Add<App::Client::Battle::Audio::AudioKey>();
    types.Add<App::Client::Battle::Audio::AudioData>();
    types.Add<App::Client::Battle::Audio::AudioDatabase>();
    types.Add<Impl::Shared::Component::Space::FollowParentModes>();

    using namespace Api::Protocol::Message::HttpResponse::Models;
    // The using directive above takes effect only from here on, so the protocol's names play no
    // part in the lookups before it.
    types.Add<InventoryEntity>();
    types.Add<PlayerData>();
}

}
