#pragma once

#include "config/items/item_config.h"
#include "config/meta/zarvikopedia_config.h"
#include "screens/cards/stat_views.h"
#include "screens/names.h"

#include <array>

namespace Lib::Engine
{
class RawImage;
}

// The cells of the encyclopedia's list, one class for each kind of section. The list reuses them for other articles of
// the section.

namespace App::Client::Meta::Views
{

class StartClassesPlayersView;

class BasicsArticleView final : public SceneBehaviour
{
public:
    void SetupArticle(const Configs::BasicsArticleConfig& config);

    static void Describe(TypeBuilder<BasicsArticleView>& type);

private:
    Ref<TextLabel> _title;
    Ref<TextLabel> _text;
    Ref<Image> _image;
};

class AdviceArticleView final : public SceneBehaviour
{
public:
    void SetupArticle(const Configs::AdviceArticleConfig& config);

    static void Describe(TypeBuilder<AdviceArticleView>& type);

private:
    Ref<TextLabel> _title;
    Ref<TextLabel> _text;
};

// -- rows of an article

class AArticleItemView : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<AArticleItemView>& type);

protected:
    void Init(Ref<Lib::Engine::Sprite> icon);
    void Init(Ref<Lib::Engine::Sprite> icon, const std::string& titleKey);

private:
    Ref<TextLabel> _title;
    Ref<Image> _icon;
};

class ConsumableLootArticleView final : public AArticleItemView
{
public:
    void Init(const Configs::IConfigSpriteDescription& consumable);

    static void Describe(TypeBuilder<ConsumableLootArticleView>& type);

private:
    Ref<TextLabel> _description;
};

// With a pooled row for each stat that it changes.
class AArticleEquipmentView : public AArticleItemView
{
public:
    static void Describe(TypeBuilder<AArticleEquipmentView>& type);

protected:
    void InitStatsModifiers(const Configs::StatsModifier& modifiers);

private:
    Ref<Transform> _container;
    Ref<StatView> _itemStatViewBlueprint;
};

class ItemLootArticleView final : public AArticleEquipmentView
{
public:
    void Init(const Configs::AWearableMetaItemConfig& item); // as it is found

    static void Describe(TypeBuilder<ItemLootArticleView>& type);
};

class ItemArmorArticleView final : public AArticleEquipmentView
{
public:
    void Init(const Configs::AWearableMetaItemConfig& item); // at its highest level

    static void Describe(TypeBuilder<ItemArmorArticleView>& type);

private:
    Ref<Image> _bg;
};

// -- articles with rows

class LootArticleView final : public SceneBehaviour
{
public:
    void SetupArticle(const std::unique_ptr<Configs::ALootArticleConfig>& config);

    static void Describe(TypeBuilder<LootArticleView>& type);

private:
    void PopulateLootArticleContent(const Configs::ALootArticleConfig* config);

    Ref<TextLabel> _title;
    Ref<TextLabel> _subTitle;
    Ref<Transform> _container;
    Ref<ItemLootArticleView> _itemViewBlueprint;
    Ref<ConsumableLootArticleView> _consumableViewBlueprint;
};

// A set of armor, worn by a man and a woman. All articles share the two figures, so one at a time may show them; the
// others, and this one until the clothes are there, show the bare pieces.
class ArmorArticleView final : public SceneBehaviour
{
public:
    void SetupArticle(const Configs::ArmorArticleConfig& config, StartClassesPlayersView& preview);
    void SetIsPreviewModels(bool isWanted);

    static void Describe(TypeBuilder<ArmorArticleView>& type);

private:
    void OnUpdate() override;
    void SwitchPreviewState(bool isShown);

    Ref<Configs::MannequinConfig> _mannequinConfig;
    Ref<TextLabel> _title;
    Ref<Lib::Engine::RawImage> _charactersImage;
    Ref<AnimatedShowing> _charactersImageShowing;
    Ref<AnimatedShowing> _charactersStubShowing;
    std::array<Ref<Image>, Configs::ArmorArticleConfig::ITEMS_COUNT> _stubPieces;
    std::array<Ref<ItemArmorArticleView>, Configs::ArmorArticleConfig::ITEMS_COUNT> _itemStatViews;

    Ref<StartClassesPlayersView> _startClassesPlayersView;
    bool _isPreviewModels = false;
    bool _isPreviewShown = false;
    const Configs::SetItemsConfig* _set = nullptr;
};

// Fills the cell with an article of the section. Beyond the last one it does nothing.
void InitArticle(const Configs::ASectionConfig& section, int index, SceneNode& cell, StartClassesPlayersView& preview);

}
