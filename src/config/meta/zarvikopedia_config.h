#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/meta/meta_image.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A title, a text, and maybe a picture below or above them.
struct BasicsArticleConfig
{
    bool IsTextImageDirectOrder = true;
    std::string TitleKey;
    std::string TextKey;

    Image Picture() const { return _isThereImageInArticle ? _image : Image(); }

    static void Describe(Lib::Engine::TypeBuilder<BasicsArticleConfig>& type);

private:
    bool _isThereImageInArticle = false;
    Image _image;
};

struct AdviceArticleConfig
{
    std::string TextKey;

    // empty for none
    std::string TitleKey() const { return _isThereTitleInArticle ? _titleKey : ""; }

    static void Describe(Lib::Engine::TypeBuilder<AdviceArticleConfig>& type);

private:
    bool _isThereTitleInArticle = false;
    std::string _titleKey;
};

// Things that lie on the island, one below the other.
class ALootArticleConfig
{
public:
    virtual ~ALootArticleConfig() = default;

    // empty for none
    std::string TitleKey() const { return _isThereTitleInArticle ? _titleKey : ""; }
    std::string SubTitleKey() const { return _isThereSubTitleInArticle ? _subTitleKey : ""; }

    static void Describe(Lib::Engine::TypeBuilder<ALootArticleConfig>& type);

private:
    bool _isThereTitleInArticle = false;
    std::string _titleKey;
    bool _isThereSubTitleInArticle = false;
    std::string _subTitleKey;
};

class ItemLootArticleConfig final : public ALootArticleConfig
{
public:
    std::vector<AWearableMetaItemConfig*> Items;

    static void Describe(Lib::Engine::TypeBuilder<ItemLootArticleConfig>& type);
};

class ConsumableLootArticleConfig final : public ALootArticleConfig
{
public:
    std::vector<ConsumableConfig*> Consumables;

    static void Describe(Lib::Engine::TypeBuilder<ConsumableLootArticleConfig>& type);
};

struct ArmorArticleConfig
{
    static constexpr int ITEMS_COUNT = 3;

    AB<SetItemsConfig> Set;

    static void Describe(Lib::Engine::TypeBuilder<ArmorArticleConfig>& type);
};

// Articles of one kind. The template's view shows one of them.
class ASectionConfig
{
public:
    std::string ScreenName; // for statistics, which compare it over the years
    std::string TitleKey;
    Template ArticleBlueprint;

    virtual ~ASectionConfig() = default;
    virtual int ArticleCount() const = 0;

    static void Describe(Lib::Engine::TypeBuilder<ASectionConfig>& type);
};

template <class TArticle>
class SectionOf : public ASectionConfig
{
public:
    std::vector<TArticle> Articles;

    int ArticleCount() const override { return static_cast<int>(Articles.size()); }
};

class BasicsSectionConfig final : public SectionOf<BasicsArticleConfig>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<BasicsSectionConfig>& type);
};

class AdviceSectionConfig final : public SectionOf<AdviceArticleConfig>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AdviceSectionConfig>& type);
};

class LootSectionConfig final : public SectionOf<std::unique_ptr<ALootArticleConfig>>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<LootSectionConfig>& type);
};

class ArmorSectionConfig final : public SectionOf<ArmorArticleConfig>
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ArmorSectionConfig>& type);
};

// The articles of the encyclopedia.
class ZarvikopediaConfig : public Lib::Engine::Asset
{
public:
    std::vector<std::unique_ptr<ASectionConfig>> Sections;

    static void Describe(Lib::Engine::TypeBuilder<ZarvikopediaConfig>& type);
};

}
