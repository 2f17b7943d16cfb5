#include "client/presentation/actors/actor_view_checks.h"

#include "battle/actors/monster_config.h"
#include "battle/stats/status/status_config.h"
#include "client/presentation/actors/actor_animation_proxy.h"
#include "client/presentation/equipment/attachment_points.h"
#include "client/presentation/equipment/mannequin.h"
#include "client/presentation/panels/stats_panel_proxies.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config.h"
#include "engine/assets/content_checks.h"

using namespace Lib::Engine;
using namespace App::Client::Battle::Views::Equipment::Attachment;

namespace Mechanic
{

namespace
{

using namespace Battle::Impl::Shared::Configs;

void CheckClothes(ContentInspection& content)
{
    std::vector<SceneNode*> fighters;
    content.ForEach<Mannequin>([&](Mannequin& mannequin) {
        if (mannequin.Node().FindComponentBelow<AttachmentPoint>(true))
            fighters.push_back(&mannequin.Node());
    });
    content.ForEach<SkinnedMeshAttachment>([&](SkinnedMeshAttachment& piece) {
        const auto misfit = std::ranges::find_if(fighters, [&](auto* fighter) { return !piece.Fits(*fighter); });
        if (misfit != fighters.end())
            content.Report(piece, "_bonePaths", "the skeleton of " + (*misfit)->Root().Name(), "another");
    });
}

// Whether the action takes any layer to a state with a clip.
bool HasClipFor(const AnimatorController& controller, int action)
{
    StateMachine states;
    states.Reset(&controller);
    const int parameter = states.FindParameter(Battle::Impl::Client::ActorAnimationProxy::ACTION_HASH);
    if (parameter < 0)
        return false;
    states.Value(parameter) = action;
    states.Advance(0.2f);

    bool plays = false;
    for (int layer = 0; layer < states.LayerCount(); ++layer)
        if (states.State(layer) != 0)
            states.VisitClips(layer, [&](const PlayedClip&) { plays = true; });
    return plays;
}

void CheckClips(ContentInspection& content, const Asset& owner, const AnimatorController* controller,
                const AbilityConfig* ability)
{
    if (!ability || (controller && !controller->IsSound()))
        return;
    for (int action : {int(ability->CastingVfx.Animation), int(ability->ExecutionAnimation)})
        if (action != 0 && !(controller && HasClipFor(*controller, action)))
            content.Report(owner, "", Format("a clip for the action {0} of {1}", action, ability->Name()), "none");
}

const AbilityConfig* AbilityOf(const AB<CardConfig>& card)
{
    return card.DefaultConfig() ? card.DefaultConfig()->Ability.DefaultConfig() : nullptr;
}

void CheckMonsterClips(ContentInspection& content)
{
    content.ForEach<Actor::MonsterConfig>([&](Actor::MonsterConfig& monster) {
        auto animator = monster.Blueprint ? monster.Blueprint->FindComponentBelow<Animator>(true) : nullptr;
        auto cards = monster.MobCircleSkillStrategy.SkillCards;
        cards.insert(cards.end(), {monster.MobOneSkillStrategy.SkillCard, monster.MobMeleeRangedStrategy.SkillCardMelee,
                                   monster.MobMeleeRangedStrategy.SkillCardRanged});
        for (auto& card : cards)
            CheckClips(content, monster, animator ? animator->Controller().Get() : nullptr, AbilityOf(card));
    });
}

void CheckFighterClips(ContentInspection& content)
{
    content.ForEach<GameConfig>([&](GameConfig& game) {
        auto* controller = game.PlayerConfig.AttackPreparationAnimator.As<AnimatorController>().Get();
        content.ForEach<WeaponConfig>(
            [&](WeaponConfig& weapon) { CheckClips(content, weapon, controller, weapon.Ability.DefaultConfig()); });
        content.ForEach<PlayerClassConfig>([&](PlayerClassConfig& playerClass) {
            for (auto& card : playerClass.Skills)
                CheckClips(content, playerClass, controller, AbilityOf(card));
        });
    });
}

void CheckPanels(ContentInspection& content)
{
    content.ForEach<Actor::MonsterConfig>([&](Actor::MonsterConfig& monster) {
        if (monster.Blueprint && !monster.Blueprint->FindComponent<Battle::Impl::Client::StatsAttachmentPointProxy>())
            content.Report(monster, "Blueprint", "a view with a StatsAttachmentPointProxy", "none on its root");
    });
    content.ForEach<StatusConfig>([&](StatusConfig& status) {
        if (status.Icon && !status.GetsFeedBackView(Actor::MonsterFamily::Default))
            content.Report(status, "_defaultStatusFeedbackView", "a view, with which its icon comes", "none");
    });
}

}

void AddActorViewChecks()
{
    ContentChecks::Add("clothes", &CheckClothes);
    ContentChecks::Add("clips of monsters", &CheckMonsterClips);
    ContentChecks::Add("clips of fighters", &CheckFighterClips);
    ContentChecks::Add("panels", &CheckPanels);
}

}
