#include "config/meta/zarvikopedia_config.h"

#include "config/ab/ab_config.h"
#include "config/abilities/consumable_config.h"
#include "config/items/set_items_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "engine/scene/scene_node.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

void BasicsArticleConfig::Describe(TypeBuilder<BasicsArticleConfig>& type)
{
    type.Define({
        FIELD(IsTextImageDirectOrder, .Json = "_isTextImageDirectOrder"),
        FIELD(TitleKey, .Json = "_titleKey"),
        FIELD(TextKey, .Json = "_textKey"),
        FIELD(_isThereImageInArticle),
        FIELD(_image),
    });
}

void AdviceArticleConfig::Describe(TypeBuilder<AdviceArticleConfig>& type)
{
    type.Define({FIELD(_isThereTitleInArticle), FIELD(_titleKey), FIELD(TextKey, .Json = "_textKey")});
}

void ALootArticleConfig::Describe(TypeBuilder<ALootArticleConfig>& type)
{
    type.Define({
        FIELD(_isThereTitleInArticle),
        FIELD(_titleKey),
        FIELD(_isThereSubTitleInArticle),
        FIELD(_subTitleKey),
    });
}

void ItemLootArticleConfig::Describe(TypeBuilder<ItemLootArticleConfig>& type)
{
    type.Define<ALootArticleConfig>({FIELD(Items, .Json = "_items")});
}

void ConsumableLootArticleConfig::Describe(TypeBuilder<ConsumableLootArticleConfig>& type)
{
    type.Define<ALootArticleConfig>({FIELD(Consumables, .Json = "_consumables")});
}

void ArmorArticleConfig::Describe(TypeBuilder<ArmorArticleConfig>& type) { type.Define({FIELD(Set, .Json = "_set")}); }

void ASectionConfig::Describe(TypeBuilder<ASectionConfig>& type)
{
    type.Define({
        FIELD(ScreenName, .Json = "_screenName", .Tooltip = "Used for statistics. Setup once and do not change!"),
        FIELD(TitleKey, .Json = "_titleKey"),
        FIELD(ArticleBlueprint, .Json = "_articleBlueprint"),
    });
}

void BasicsSectionConfig::Describe(TypeBuilder<BasicsSectionConfig>& type)
{
    type.Define<ASectionConfig>({FIELD(Articles, .Json = "_articleConfigs")});
}

void AdviceSectionConfig::Describe(TypeBuilder<AdviceSectionConfig>& type)
{
    type.Define<ASectionConfig>({FIELD(Articles, .Json = "_articleConfigs")});
}

void LootSectionConfig::Describe(TypeBuilder<LootSectionConfig>& type)
{
    type.Define<ASectionConfig>({FIELD(Articles, .Json = "_articleConfigs")});
}

void ArmorSectionConfig::Describe(TypeBuilder<ArmorSectionConfig>& type)
{
    type.Define<ASectionConfig>({FIELD(Articles, .Json = "_articleConfigs")});
}

void ZarvikopediaConfig::Describe(TypeBuilder<ZarvikopediaConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({FIELD(Sections, .Json = "_sections")});
}

}
