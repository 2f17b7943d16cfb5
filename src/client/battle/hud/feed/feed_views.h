/*
 * Declares the feed's entry views: a kill, a changed stat, a monster spawn and an item spawn. Each
 * holds references to scene elements and is filled by one Init call, which the presenter makes
 * after taking the view from the pool and before measuring its height.
 */
#pragma once

#include "client/battle/facade/feed_messages.h"
#include "client/battle/hud/hud_names.h"
#include "config/stats/stat_config.h"

// The entries of the feed.
namespace App::Client::Battle::Views
{

class KillView final : public SceneBehaviour
{
public:
    void Init(const KillMessage& message);

    static void Describe(TypeBuilder<KillView>& type);

private:
    void InitIcon(const KillMessage& message);
    void SetText(TextLabel& label, const std::string& name, KillMessage::EntityType type) const;
    Color ColorOf(KillMessage::EntityType type) const;

    static constexpr Color Magenta{1, 0, 1, 1};

    // Shares its default with the fallback in ColorOf, so a world colour nobody has set looks the
    // same as an unknown type.
    Color _colorWorld = Magenta;
    Color _colorEnemy{1, 0, 0, 1};
    Color _colorPlayer{1, 0.92f, 0.016f, 1};
    Ref<Image> _iconSkill;
    Ref<Image> _iconWeapon;
    Ref<Image> _iconDefault;
    Ref<TextLabel> _nameKiller;
    Ref<TextLabel> _nameVictim;
};

// What a new item has changed in one stat.
class DiffView final : public SceneBehaviour
{
public:
    // The sign of the value picks both the prefix and the colour of the number.
    void Init(Ref<Sprite> icon, const Configs::StatConfig& stat, float value,
              Configs::StatConfig::ModifierOperation operation);

    static void Describe(TypeBuilder<DiffView>& type);

private:
    Color _positiveColor = Color::White();
    Color _negativeColor{1, 0, 0, 1};
    Ref<Image> _icon;
    Ref<TextLabel> _name;
    Ref<TextLabel> _number;
};

class MonsterSpawnView final : public SceneBehaviour
{
public:
    static constexpr std::string_view NOTIFICATION_KEY = "{{battle_notification.monster_spawned}}";

    // The name may hold keys.
    void Init(std::string_view name, std::uint32_t count);

    static void Describe(TypeBuilder<MonsterSpawnView>& type);

private:
    Ref<TextLabel> _monsterNotification;
};

class ItemSpawnView final : public SceneBehaviour
{
public:
    // Taken by value, so that it can be moved on to the label.
    void Init(std::string key);

    static void Describe(TypeBuilder<ItemSpawnView>& type);

private:
    Ref<TextLabel> _itemNotification;
};

}
