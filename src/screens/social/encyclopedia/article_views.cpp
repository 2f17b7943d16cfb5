/*
 * Fills the reused cells of the encyclopedia's list. InitArticle finds out the section's kind and
 * hands the article at the index to the matching view on the cell, which writes its texts and
 * pictures. Loot rows and stat rows come from the object pool, and the old ones go back before new
 * ones are taken. Armor articles also share one preview of dressed figures: SetIsPreviewModels
 * asks for it or gives it up, and OnUpdate swaps the stub for the figures once they have loaded.
 */
#include "screens/social/encyclopedia/article_views.h"

#include "client/battle/hud/controls/key_tag.h"
#include "config/abilities/consumable_config.h"
#include "config/game_config/game_config.h"
#include "config/items/item_configs.h"
#include "config/items/items_config.h"
#include "config/items/mannequin_config.h"
#include "config/items/set_items_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/transform.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/raw_image.h"
#include "engine_support/localization/localized_component_extension.h"
#include "engine_support/pooling/object_pool.h"
#include "screens/main/preview/start_classes_players_view.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "ui/animated/animated_showing.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Lib::Localization::SetLocalizedKeyOrDisableGo;
using Logging::DebugLogger;
using Pooling::ObjectPool;

void BasicsArticleView::SetupArticle(const Configs::BasicsArticleConfig& config)
{
    WriteKey(_title, config.TitleKey);
    WriteText(_text, Wrapped(config.TextKey), Client::Battle::Views::KeyNames());

    auto& picture = _image->Node();
    // Set both ways, because the cell may still have the picture on or off from its previous
    // article.
    picture.SetActive(static_cast<bool>(config.Picture()));
    if (config.Picture())
        _image->SetSprite(config.Picture());
    // Direct order puts the picture last among its siblings, the other order first. Both are set
    // each time, as a reused cell keeps the order it had.
    config.IsTextImageDirectOrder ? picture.SetAsLastSibling() : picture.SetAsFirstSibling();
}

void AdviceArticleView::SetupArticle(const Configs::AdviceArticleConfig& config)
{
    SetLocalizedKeyOrDisableGo(*_title, config.TitleKey());
    WriteKey(_text, config.TextKey);
}

// -- rows

void AArticleItemView::Init(Ref<Sprite> icon) { _icon->SetSprite(icon); }

void AArticleItemView::Init(Ref<Sprite> icon, const std::string& titleKey)
{
    Init(icon);
    WriteKey(_title, titleKey);
}

void ConsumableLootArticleView::Init(const Configs::IConfigSpriteDescription& consumable)
{
    // The qualified name is needed: this class's own Init hides the overloads of the base.
    AArticleItemView::Init(consumable.Sprite(), consumable.NameKey());
    WriteKey(_description, consumable.DescriptionKey());
}

void AArticleEquipmentView::InitStatsModifiers(const Configs::StatsModifier& modifiers)
{
    // The container still holds the rows of the item shown before; without this they would stay
    // above the new ones.
    ObjectPool::ReturnOrDestroyChildren(_container->Node());
    for (auto& part : PartsOf(modifiers))
    {
        // A stat without a config gets an error in the log instead of a row; the remaining stats
        // are still shown.
        if (auto* config = FindStatConfig(part.Stat))
            ObjectPool::Take(_itemStatViewBlueprint, &_container->Node()).Init(part.Value, *config, part.Operation);
        else
            DebugLogger::LogError(
                Name(), Format("Item has non-zero stat modifier {0} which has no StatConfig configured.", part.Stat),
                this);
    }
}

void ItemLootArticleView::Init(const Configs::AWearableMetaItemConfig& item)
{
    AArticleItemView::Init(item.Sprite(), item.NameKey());
    InitStatsModifiers(item.GetStatsByLevel(item.MIN_ITEM_LEVEL));
}

void ItemArmorArticleView::Init(const Configs::AWearableMetaItemConfig& item)
{
    _bg->SetColor(item.Color());
    // The overload without a key, so the title label is never written for armor pieces.
    AArticleItemView::Init(item.Sprite());
    InitStatsModifiers(item.GetStatsByLevel(item.GetMaxLevel()));
}

// -- articles with rows

void LootArticleView::SetupArticle(const std::unique_ptr<Configs::ALootArticleConfig>& config)
{
    // A null config is let through here with empty keys; it is PopulateLootArticleContent that
    // rejects it.
    SetLocalizedKeyOrDisableGo(*_title, config ? config->TitleKey() : "");
    SetLocalizedKeyOrDisableGo(*_subTitle, config ? config->SubTitleKey() : "");
    PopulateLootArticleContent(config.get());
}

void LootArticleView::PopulateLootArticleContent(const Configs::ALootArticleConfig* config)
{
    ObjectPool::ReturnOrDestroyChildren(_container->Node());
    auto& rows = _container->Node();
    // The articles are known only by their base class, so the cast decides which blueprint the
    // rows are made from.
    if (auto* items = dynamic_cast<const Configs::ItemLootArticleConfig*>(config))
    {
        for (auto* item : items->Items)
            ObjectPool::Take(_itemViewBlueprint, &rows).Init(*item);
        return;
    }
    if (auto* consumables = dynamic_cast<const Configs::ConsumableLootArticleConfig*>(config))
    {
        for (auto* consumable : consumables->Consumables)
            ObjectPool::Take(_consumableViewBlueprint, &rows).Init(*consumable);
        return;
    }
    // Reached by an unknown kind of article, and by null, since a cast of null matches neither
    // kind. The old rows have been returned by then.
    throw OutOfRangeError("config");
}

void ArmorArticleView::SetupArticle(const Configs::ArmorArticleConfig& config, StartClassesPlayersView& preview)
{
    _startClassesPlayersView = &preview;
    // Kept for SetIsPreviewModels, which takes the head, body and legs from it later.
    _set = config.Set.Config();
    WriteKey(_title, _set->NameKey());
    // One index walks both arrays, so piece and stats of an item share a row. The set must not
    // have more than ITEMS_COUNT items, the size of both arrays.
    for (std::size_t row = 0; auto* item : _set->Items())
    {
        _stubPieces[row]->SetSprite(item->Sprite());
        _itemStatViews[row++]->Init(*item);
    }
    // Only the wish is reset. If the reused cell still shows figures, the next OnUpdate sees that
    // the two flags disagree and goes back to the stub.
    _isPreviewModels = false;
}

void ArmorArticleView::SetIsPreviewModels(bool isWanted)
{
    // The presenter calls this for all articles whenever the list moves; without the early return
    // the figures would be dressed anew each time.
    if (isWanted == _isPreviewModels)
        return;
    _isPreviewModels = isWanted;
    // This only starts the dressing. The stub stays until OnUpdate sees that loading has ended.
    if (isWanted)
        _startClassesPlayersView->Initialize(_charactersImage, *_mannequinConfig, *_set->Head, *_set->Body,
                                             *_set->Legs);
    else if (_isPreviewShown)
    {
        // its picture goes to the next article at once
        _charactersImageShowing->SetIsShown(false);
        // Clears the shown flag as well, so OnUpdate does not switch a second time, and brings
        // back the stub.
        SwitchPreviewState(false);
    }
}

void ArmorArticleView::OnUpdate()
{
    // The wish is tested first, so a cell that nobody has set up yet does not touch the preview.
    // While wanted but still loading this is false; after loading it turns true and the switch
    // below runs once.
    const bool isShown =
        _isPreviewModels && _startClassesPlayersView->MannequinLoadingState() == ContentLoadingState::None;
    if (isShown != _isPreviewShown)
        SwitchPreviewState(isShown);
}

void ArmorArticleView::SwitchPreviewState(bool isShown)
{
    _isPreviewShown = isShown;
    _charactersImageShowing->AnimateIsShown(isShown);
    _charactersStubShowing->AnimateIsShown(!isShown);
}

// -- any article

template <class TView, class TSection, class... TMore>
static bool ShowsKind(const Configs::ASectionConfig& section, int index, SceneNode& cell, TMore&... more)
{
    // Null unless the section is of this kind. On a match the cell must carry a TView, which it
    // gets from the section's ArticleBlueprint, and the pointer returned as true ends the chain in
    // InitArticle.
    auto* ofThisKind = dynamic_cast<const TSection*>(&section);
    if (ofThisKind)
        cell.FindComponent<TView>()->SetupArticle(ofThisKind->Articles[static_cast<std::size_t>(index)], more...);
    return ofThisKind;
}

void InitArticle(const Configs::ASectionConfig& section, int index, SceneNode& cell, StartClassesPlayersView& preview)
{
    if (index >= section.ArticleCount())
        return;
    cell.SetName(std::to_string(index));
    // The first matching kind stops the chain. Only armor needs the preview, so it alone passes
    // the extra argument. A section of no listed kind leaves the cell's content as it was.
    ShowsKind<BasicsArticleView, Configs::BasicsSectionConfig>(section, index, cell) ||
        ShowsKind<AdviceArticleView, Configs::AdviceSectionConfig>(section, index, cell) ||
        ShowsKind<LootArticleView, Configs::LootSectionConfig>(section, index, cell) ||
        ShowsKind<ArmorArticleView, Configs::ArmorSectionConfig>(section, index, cell, preview);
}

void BasicsArticleView::Describe(TypeBuilder<BasicsArticleView>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_title, .Required = true), FIELD(_text, .Required = true), FIELD(_image, .Required = true)});
}

void AdviceArticleView::Describe(TypeBuilder<AdviceArticleView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_title, .Required = true), FIELD(_text, .Required = true)});
}

void AArticleItemView::Describe(TypeBuilder<AArticleItemView>& type)
{
    // The title is optional because armor pieces are initialized with an icon alone.
    type.Define<SceneBehaviour>({FIELD(_title), FIELD(_icon, .Required = true)});
}

void ConsumableLootArticleView::Describe(TypeBuilder<ConsumableLootArticleView>& type)
{
    type.Define<AArticleItemView>({FIELD(_description, .Required = true)});
}

void AArticleEquipmentView::Describe(TypeBuilder<AArticleEquipmentView>& type)
{
    type.Define<AArticleItemView>(
        {FIELD(_container, .Required = true), FIELD(_itemStatViewBlueprint, .Required = true)});
}

void ItemLootArticleView::Describe(TypeBuilder<ItemLootArticleView>& type) { type.Define<AArticleEquipmentView>({}); }

void ItemArmorArticleView::Describe(TypeBuilder<ItemArmorArticleView>& type)
{
    type.Define<AArticleEquipmentView>({FIELD(_bg, .Required = true)});
}

void LootArticleView::Describe(TypeBuilder<LootArticleView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_title, .Required = true), FIELD(_subTitle, .Required = true),
                                 FIELD(_container, .Required = true), FIELD(_itemViewBlueprint, .Required = true),
                                 FIELD(_consumableViewBlueprint, .Required = true)});
}

void ArmorArticleView::Describe(TypeBuilder<ArmorArticleView>& type)
{
    // The preview and the set are not described here: SetupArticle supplies them at run time, for
    // each article anew.
    type.Define<SceneBehaviour>({FIELD(_mannequinConfig, .Required = true), FIELD(_title, .Required = true),
                                 FIELD(_charactersImage, .Required = true),
                                 FIELD(_charactersImageShowing, .Required = true),
                                 FIELD(_charactersStubShowing, .Required = true), FIELD(_stubPieces, .Required = true),
                                 FIELD(_itemStatViews, .Required = true)});
}

}
