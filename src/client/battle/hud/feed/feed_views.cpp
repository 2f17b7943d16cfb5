/*
 * Fills the feed's entries with text, sprites and colours. Each Init writes straight to the labels
 * and images wired in the scene, and each Describe names those that must be present. The presenter
 * takes these views from a pool, so an Init has to overwrite whatever the last use left behind.
 * Text that may hold localization keys goes through the localization manager, while the names of
 * players and enemies do not.
 */
#include "client/battle/hud/feed/feed_views.h"

#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/weapon_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/localization/localized_component_extension.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Localization;

static std::string Translated(std::string_view text)
{
    return LocalizationManager::Instance().LocalizeTextWithParams(text, true);
}

void KillView::Init(const KillMessage& message)
{
    InitIcon(message);
    SetText(*_nameKiller, message.KillerName, message.KillerType);
    SetText(*_nameVictim, message.VictimName, message.VictimType);
}

// Picks one of three images. The default stays when the world is the killer, when there is no
// ability, or when neither the weapons nor the cards know the ability. Weapons are asked first, so
// an ability found there never reaches the card lookup.
void KillView::InitIcon(const KillMessage& message)
{
    auto chosen = _iconDefault;
    if (message.KillerType != KillMessage::EntityType::World && message.Ability)
    {
        if (const auto* weapon = Configs::WeaponConfig::GetWeaponByAbility(message.Ability))
            (chosen = _iconWeapon)->SetSprite(weapon->Placeholder);
        else if (const auto sprite = Configs::CardConfig::GetSpriteByAbility(message.Ability))
            (chosen = _iconSkill)->SetSprite(sprite);
    }

    // All three are set, not just the chosen one, because a reused view may still show the icon of
    // an earlier kill.
    for (const auto& icon : {_iconSkill, _iconWeapon, _iconDefault})
        icon->Node().SetActive(icon == chosen);
}

// A player chooses his own name: it is shown as it is, whatever keys it holds.
void KillView::SetText(TextLabel& label, const std::string& name, KillMessage::EntityType type) const
{
    label.SetCaption(type == KillMessage::EntityType::World ? Translated(name) : name);
    label.SetColor(ColorOf(type));
}

Color KillView::ColorOf(KillMessage::EntityType type) const
{
    switch (type)
    {
    case KillMessage::EntityType::World:
        return _colorWorld;
    case KillMessage::EntityType::Enemy:
        return _colorEnemy;
    case KillMessage::EntityType::Player:
        return _colorPlayer;
    }
    // Reached only by a value outside the enumerators. There is no default case above, so
    // compilers can warn when a new enumerator is left out.
    return Magenta;
}

void KillView::Describe(TypeBuilder<KillView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_colorWorld),
        FIELD(_colorEnemy),
        FIELD(_colorPlayer),
        FIELD(_iconSkill, .Required = true),
        FIELD(_iconWeapon, .Required = true),
        FIELD(_iconDefault, .Required = true),
        FIELD(_nameKiller, .Required = true),
        FIELD(_nameVictim, .Required = true),
    });
}

// The sign is written by hand and the number formatted from its absolute value, so a minus cannot
// appear twice: -5 becomes "-" followed by the display text of 5, in the negative colour.
void DiffView::Init(Ref<Sprite> icon, const Configs::StatConfig& stat, float value,
                    Configs::StatConfig::ModifierOperation operation)
{
    _icon->SetSprite(icon);
    SetLocalizedKey(*_name, stat.NameKey);
    _number->SetCaption((value > 0 ? "+" : "-") + stat.ModifierToDisplayString(std::abs(value), operation));
    _number->SetColor(value > 0 ? _positiveColor : _negativeColor);
}

void DiffView::Describe(TypeBuilder<DiffView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_positiveColor),
        FIELD(_negativeColor),
        FIELD(_icon, .Required = true),
        FIELD(_name, .Required = true),
        FIELD(_number, .Required = true),
    });
}

// The name is translated before it is put in for [NAME], as it may be a key itself. The count goes
// in as plain digits.
void MonsterSpawnView::Init(std::string_view name, std::uint32_t count)
{
    SetLocalizedText(*_monsterNotification, std::string(NOTIFICATION_KEY),
                     NamedParameters{{"[NAME]", Translated(name)}, {"[COUNT]", std::to_string(count)}});
}

void MonsterSpawnView::Describe(TypeBuilder<MonsterSpawnView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_monsterNotification, .Required = true)});
}

void ItemSpawnView::Init(std::string key) { SetLocalizedKey(*_itemNotification, std::move(key)); }

void ItemSpawnView::Describe(TypeBuilder<ItemSpawnView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_itemNotification, .Required = true)});
}

}
