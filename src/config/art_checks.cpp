/*
 * Looks through the content for actors without a model and for items and class cards without an
 * icon, and reports each one found. AddArtChecks only registers CheckArt under the name "art"; the
 * work happens when the content checks call it with the content to inspect.
 */
#include "config/abilities/card_config.h"
#include "config/actors/actor_config.h"
#include "config/classes/player_class_config.h"
#include "config/content_checks.h"
#include "config/items/item_config.h"
#include "engine/assets/content_checks.h"

namespace Mechanic
{

using namespace Battle::Impl::Shared::Configs;

static void CheckArt(Lib::Engine::ContentInspection& content)
{
    // Each report names the asset, the field, what was expected and what was found.
    content.ForEach<Actor::ActorConfig>([&](auto& actor) {
        if (!actor.Blueprint)
            content.Report(actor, "Blueprint", "a model", "none");
    });
    content.ForEach<IItemConfig>([&](auto& item) {
        if (!item.Sprite())
            content.Report(item, "_sprite", "an icon", "none");
    });
    // nobody sees the cards of monsters
    content.ForEach<PlayerClassConfig>([&](auto& playerClass) {
        // A skill without a default card is passed over, and a card that two classes share is
        // looked at once for each.
        for (auto& skill : playerClass.Skills)
            if (auto* card = skill.DefaultConfig(); card && !card->Sprite())
                content.Report(*card, "_sprite", "an icon", "none");
    });
}

void AddArtChecks() { Lib::Engine::ContentChecks::Add("art", &CheckArt); }

}
