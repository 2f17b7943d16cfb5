#pragma once

#include "config/ab/ab.h"
#include "config/game_config/content_attribute.h"
#include "config/items/item_config.h"
#include "engine/assets/asset_ticket.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Lib::Engine
{

class VideoClip;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A skill as a card.
class CardConfig : public Lib::Engine::Asset, public IConfigSpriteDescription
{
public:
    // cards with it in their names are for developers and never found by ability
    static constexpr std::string_view DEBUG_CARD_NAME = "DebugCard";

    AB<AbilityConfig> Ability;
    std::int32_t Level = 0;
    std::string AnalyticsId;
    Lib::Engine::AssetTicketOf<Lib::Engine::VideoClip> TutorialVideo;
    ContentAttribute Attributes;

    Lib::Engine::Ref<Lib::Engine::Sprite> Sprite() const override { return _sprite; }
    std::string NameKey() const override { return "skill_card." + _localizationId + ".name"; }
    std::string DescriptionKey() const override { return "skill_card." + _localizationId + ".desc"; }
    Lib::Engine::Color Color() const override { return _color; }

    // The card that gives the ability and its picture, or none. The table is made at the first question, with the A/B
    // flags of that moment. No ability is an ArgumentNullError.
    static CardConfig* GetCardByAbility(const AbilityConfig* ability);
    static Lib::Engine::Ref<Lib::Engine::Sprite> GetSpriteByAbility(const AbilityConfig* ability);

    // forgets the table
    static void StaticInit();

    static void Describe(Lib::Engine::TypeBuilder<CardConfig>& type);

private:
    std::string _localizationId;
    Lib::Engine::Color _color;
    Lib::Engine::Ref<Lib::Engine::Sprite> _sprite;
};

}
