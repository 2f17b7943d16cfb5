#include "client/battle/identities/view_checks.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/model/view_templates.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/battle/identities/view_paths.h"
#include "client/battle/transforms/smooth_transform_proxy.h"
#include "client/presentation/loot/flying_loot.h"
#include "config/game_config/game_config.h"
#include "engine/assets/asset_store.h"
#include "engine/assets/content_checks.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Lib::Engine;
using namespace Shared::Configs;

namespace
{

template <class TComponent>
void Expect(ContentInspection& content, const SceneNode& view)
{
    if (!view.FindComponent<TComponent>())
        content.Report(view, {}, "a view with " + std::string(TypeOf<TComponent>().Name), "none on its root");
}

void CheckView(ContentInspection& content, const SceneNode& view)
{
    Expect<IdentityProxy>(content, view);
    Expect<ECS::SceneNodeEntity>(content, view);
}

// one that the server gives a place
void CheckPlacedView(ContentInspection& content, const SceneNode& view)
{
    CheckView(content, view);
    Expect<SmoothTransformProxy>(content, view);
}

void CheckViews(ContentInspection& content)
{
    content.ForEach<FeedbackView>([&](auto& effect) { CheckPlacedView(content, effect.Node()); });
    content.ForEach<StatusFeedbackView>([&](auto& status) { CheckView(content, status.Node()); });

    content.ForEach<Actor::ActorConfig>([&](auto& actor) {
        if (actor.Blueprint)
            CheckPlacedView(content, *actor.Blueprint);
    });

    content.ForEach<GameConfig>([&](auto& game) {
        if (auto& carrier = game.GeneralLootConfig.LootSceneNodeEntity)
            CheckPlacedView(content, *carrier);
        if (auto& flight = game.GeneralLootConfig.FlyingLootView)
            Expect<App::Client::Battle::Views::FlyingLootView>(content, *flight);
    });

    for (auto path : {ViewPaths::PLAYER_MALE, ViewPaths::PLAYER_FEMALE, ViewPaths::SPOILER, ViewPaths::AUDIO_EFFECT})
        if (auto* view = content.Store().Load<SceneNode>("Preloaded/" + std::string(path)))
            CheckPlacedView(content, *view);
}

}

void AddViewChecks() { ContentChecks::Add("views", &CheckViews); }

}
