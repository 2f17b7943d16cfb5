#include "server/tutorial/tutorial_stages.h"

#include "config/abilities/ability_config.h"
#include "config/bots/bot_config.h"
#include "config/items/item_config.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "engine/scene/scene_node.h"

#include <algorithm>
#include <cctype>

namespace Mechanic::Battle::Tutorial
{

using Lib::Engine::TypeBuilder;

std::string ABattleTutorialStage::TutorialMessageLocalizationId() const
{
    bool isBlank = std::ranges::all_of(_localizationId, [](unsigned char letter) { return std::isspace(letter); });
    return isBlank ? "" : "battle_tutorial." + _localizationId + ".dialog";
}

Lib::Engine::Vector2 SpawnStage::BotSpawnPoint::MapPosition() const
{
    return Lib::Engine::Mathematics::VectorExtension::To2D(Place->GetTransform().Position());
}

std::vector<SpawnStage::ActorPoint> SpawnStage::GetStageSpawnPoints() const
{
    std::vector<ActorPoint> points;
    for (auto& marker : _spawnPointBehaviours)
        if (auto* config = marker->GetConfigByCategory(0))
        {
            auto& place = marker->GetTransform();
            points.push_back({config, place.Position(), glm::radians(place.Euler().y), false, marker->GetCategory()});
        }
    return points;
}

void ABattleTutorialStage::Describe(TypeBuilder<ABattleTutorialStage>& type)
{
    type.Define({
        FIELD(StageUID),
        FIELD(_localizationId),
        FIELD(DelayAfterTheStage),
        FIELD(AllowedAimingModes),
        FIELD(VisibleHUDElements),
        FIELD(Animation),
    });
}

void ShowBannerStage::Describe(TypeBuilder<ShowBannerStage>& type)
{
    type.Define<ABattleTutorialStage>({FIELD(Banner), FIELD(Sprite), FIELD(AutoCloseTimeSeconds)});
}

void GoToPointStage::Describe(TypeBuilder<GoToPointStage>& type)
{
    type.Define<ABattleTutorialStage>({FIELD(Radius), FIELD(Target)});
}

void SpawnStage::BotSpawnPoint::Describe(TypeBuilder<BotSpawnPoint>& type)
{
    type.Define({FIELD(Place, .Json = "transform"), FIELD(Bot, .Json = "bot")});
}

void SpawnStage::Describe(TypeBuilder<SpawnStage>& type)
{
    type.Define<ABattleTutorialStage>({FIELD(_spawnPointBehaviours), FIELD(_botSpawnPoints)});
}

void WaitForEquipmentStage::Describe(TypeBuilder<WaitForEquipmentStage>& type)
{
    type.Define<ABattleTutorialStage>({FIELD(_equippedItems)});
}

void WaitForCastStage::Describe(TypeBuilder<WaitForCastStage>& type)
{
    type.Define<ABattleTutorialStage>({FIELD(Ability)});
}

}
