#include "screens/cards/loot_cards.h"

#include "config/classes/player_class_config.h"
#include "config/items/item_color_config.h"
#include "config/items/wearable_item_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/particles/particle_system.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/pooling/object_pool.h"
#include "meta/states/inventory_state.h"
#include "screens/cards/stat_views.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"
#include "ui/animated/animated_progress.h"

#include <fmt/format.h>

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Configs::ItemSlot;

// -- light

void RareGlow::Show(const Ref<SceneNode>& blueprint, const Ref<RectTransform>& place)
{
    Free();
    auto& glow = Pooling::ObjectPool::Take(blueprint, &place->Node());
    if (const auto rect = glow.FindComponent<RectTransform>())
        rect->SetAnchoredPosition({0, 0});
    _instance = &glow;

    if (auto* statistics = Statistics::Client::ClientStatisticsInitializer::FindFacade())
        statistics->LocalStatistics.GotRarityItem(true);
}

void RareGlow::Free()
{
    if (const auto glow = std::exchange(_instance, {}))
        Pooling::ObjectPool::ReturnOrDestroy(*glow);
}

void CardGlowView::SetColor(const Color& mainColor, const Color& additionalColor)
{
    for (auto& light : _customUiMeshes)
        light->SetColor(mainColor);
    for (auto& sparks : _uiParticles)
        sparks->StartColor = ParticleColor(mainColor, additionalColor);
}

// -- items

// The case and the gender of a grade's word depend on the kind of item.
static std::string_view RarityCode(ItemSlot slot)
{
    switch (slot)
    {
    case ItemSlot::Head:
        return "head";
    case ItemSlot::Body:
        return "body";
    case ItemSlot::Legs:
        return "legs";
    case ItemSlot::Weapon:
        return "weapon";
    case ItemSlot::Wings:
        return "back";
    case ItemSlot::Ring:
        return "ring";
    case ItemSlot::None:
        break;
    }
    throw OutOfRangeError("There is no such item.", "item");
}

static std::string TermsByType(ItemSlot slot)
{
    const auto code = RarityCode(slot);
    const bool isArmor = slot == ItemSlot::Head || slot == ItemSlot::Body || slot == ItemSlot::Legs;
    return "terms." + std::string(isArmor ? "armor" : code);
}

static std::string BigName(std::string_view key)
{
    return "<color=#ffff><size=120%><b><uppercase>" + Wrapped(key) + "</uppercase></b>";
}

std::string ItemCardView::TitleOf(const Configs::AWearableItemConfig& item) const
{
    std::string title;
    if (_includeRarityInTitle)
    {
        title =
            fmt::format("<size=50%><b> <color={}><uppercase>{}</uppercase> <line-height=240%>\n", item.Color().ToHex(),
                        Wrapped(fmt::format("item_stat.grade.{}.{}", RarityCode(item.ItemSlot()), item.Grade)));
    }
    return title + BigName(item.NameKey()) + "\n";
}

void ItemCardView::Init(const Configs::IItemConfig* item)
{
    Init(dynamic_cast<const Configs::AWearableMetaItemConfig*>(item));
}

void ItemCardView::Init(const Configs::AWearableMetaItemConfig* item)
{
    if (!item)
        return;
    if (const auto base = Node().FindComponent<BaseItemView>())
        base->Setup(item);
    WriteKey(_caption, TermsByType(item->ItemSlot()));
    WriteText(_title, TitleOf(*item));
    if (_stats)
        _stats->Init(item->GetStatsByLevel(Configs::AWearableMetaItemConfig::MIN_ITEM_LEVEL));
    SetGlowEffect(*item);
}

void ItemCardView::SetGlowEffect(const Configs::AWearableItemConfig& item)
{
    _glowInstance.Free();
    const auto glow = std::ranges::find(_gradeFxBlueprints, item.Grade, &ItemGlowFX::Grade);
    if (_enableGlow && glow != _gradeFxBlueprints.end())
        _glowInstance.Show(glow->GlowFXBlueprint, _glow);
}

// -- classes

void PlayerClassCardView::Init(const Configs::PlayerClassConfig* const& playerClassConfig)
{
    if (!playerClassConfig)
        return;
    for (auto* card = this; card; card = card->_insideCard.Get())
        card->Setup(*playerClassConfig);
}

static Color HalfwayToWhite(const Color& color)
{
    return {(color.R + 1) / 2, (color.G + 1) / 2, (color.B + 1) / 2, (color.A + 1) / 2};
}

void PlayerClassCardView::Setup(const Configs::PlayerClassConfig& playerClassConfig)
{
    WriteText(_title, BigName(playerClassConfig.NameKey()));
    if (_icon)
        _icon->SetSprite(_useSquareIcon ? playerClassConfig.SquareIcon : playerClassConfig.CardIcon);
    if (_fx)
        _fx->SetColor(playerClassConfig.Color, HalfwayToWhite(playerClassConfig.Color));
}

void ClassTokenCardView::Init(const Configs::ClassTokenDrop& classTokenDrop, int amount)
{
    _class = classTokenDrop.PlayerClass;
    _amount = amount;
    _drawn = {-1, 0};
    WriteValue(_tokenAmount, Format("+{0}", amount));
    _playerClassCard->Init(_class);
    DrawProgress();
}

void ClassTokenCardView::OnEnabled()
{
    _unsubscriber.Add(StateOf<Mechanic::Meta::States::InventoryState>().Follow([this](auto&) { DrawProgress(); }));
}

void ClassTokenCardView::DrawProgress()
{
    if (!_class || !_animatedProgress)
        return;
    auto& inventory = StateOf<Mechanic::Meta::States::InventoryState>().Value()->Inventory;
    const auto classes = inventory ? inventory->Classes.Available() : decltype(inventory->Classes.Available())();
    const auto owned = std::ranges::find(classes, _class, [](auto& known) { return known.Config; });
    const auto requirement = owned != classes.end() ? owned->TokenRequirement() : std::nullopt;

    // of a class that is unknown or complete there is nothing to count; a pooled bar would show another's
    ShowPart(_animatedProgress, requirement.has_value());
    if (!requirement || _drawn == std::pair(owned->Tokens, *requirement))
        return;
    _drawn = {owned->Tokens, *requirement};

    // the inventory that comes before the gain may hold fewer than were given
    _animatedProgress->Init({0, *requirement, std::max(0, owned->Tokens - _amount)}, true, true);
    _animatedProgress->Animate({0, *requirement, owned->Tokens});
}

// -- paint and money

void PaintCardView::Init(const Configs::ItemColorConfig& color, int amount)
{
    Init(color);
    WriteValue(_amount, Format("+{0}", amount));
}

void PaintCardView::Init(const Configs::ItemColorConfig& color)
{
    _cardFxInstance.Free();
    if (_primaryColor)
        _primaryColor->SetColor(color.PrimaryIconColor);
    if (_secondaryColor)
        _secondaryColor->SetColor(color.SecondaryIconColor);
    WriteKey(_title, color.NameKey());

    const bool isRare = color.ColorType != Configs::ItemColorType::Common;
    ShowPart(_stroke, isRare);
    if (isRare && _enabledGlow && _glowFxBlueprint && _glow)
        _cardFxInstance.Show(_glowFxBlueprint, _glow);
}

void CurrencyCardView::Init(CurrencyType currencyType, int amount)
{
    const auto [icon, nameKey] = GetCurrencyIcon(currencyType);
    if (_icon)
        _icon->SetSprite(icon);
    WriteKey(_title, nameKey);
    WriteValue(_amount, Format("+{0}", amount));
}

std::pair<Ref<Sprite>, std::string> CurrencyCardView::GetCurrencyIcon(CurrencyType currencyType) const
{
    if (currencyType == CurrencyType::Soft)
        return {SoftCurrencyIcon, _softCurrencyNameKey};
    if (currencyType == CurrencyType::Hard)
        return {HardCurrencyIcon, _hardCurrencyNameKey};
    Logging::DebugLogger::LogError(Name(), Format("Currency {0} is not supported. ", currencyType));
    return {};
}

// -- any of them

void LootCardView::Init(const Mechanic::Meta::Models::IMetaLoot& loot)
{
    if (auto* item = loot.GetItem())
    {
        if (auto* card = ToggleCard(_itemCard))
            card->Init(item);
    }
    else if (auto* color = loot.GetColor())
    {
        if (auto* card = ToggleCard(_paintCard))
            card->Init(*color, loot.GetAmount());
    }
    else if (auto* playerClass = loot.GetPlayerClass())
    {
        if (auto* card = ToggleCard(_playerClassCard))
            card->Init(playerClass);
    }
    else if (const auto currency = loot.GetCurrencyDrop())
    {
        if (auto* card = ToggleCard(_currencyCard))
            card->Init(currency->CurrencyType, loot.GetAmount());
    }
    else if (const auto tokens = loot.GetClassTokenDrop())
    {
        if (auto* card = ToggleCard(_classTokenCard))
            card->Init(*tokens, loot.GetAmount());
    }
    else
    {
        Logging::DebugLogger::LogError(Name(), Format("Unsupported type of loot {0}!", loot.GetLootType()));
        ToggleCard(nullptr);
    }
}

template <class T>
T* LootCardView::ToggleCard(const Ref<T>& viewToEnable)
{
    ToggleCard(viewToEnable.Get());
    return viewToEnable.Get();
}

void LootCardView::ToggleCard(const SceneBehaviour* viewToEnable)
{
    auto toggle = [&](auto&... cards) { (ShowPart(cards, cards.Get() == viewToEnable), ...); };
    toggle(_itemCard, _currencyCard, _paintCard, _playerClassCard, _classTokenCard);
}

// -- what files say

void CardGlowView::Describe(TypeBuilder<CardGlowView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_customUiMeshes), FIELD(_uiParticles)});
}

void ItemCardView::ItemGlowFX::Describe(TypeBuilder<ItemGlowFX>& type)
{
    type.Define({FIELD(Grade), FIELD(GlowFXBlueprint, .Required = true)});
}

void ItemCardView::Describe(TypeBuilder<ItemCardView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_caption), FIELD(_title), FIELD(_includeRarityInTitle), FIELD(_stats),
                                 FIELD(_glow), FIELD(_gradeFxBlueprints), FIELD(_enableGlow)});
}

void PlayerClassCardView::Describe(TypeBuilder<PlayerClassCardView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_title), FIELD(_icon), FIELD(_fx), FIELD(_insideCard), FIELD(_useSquareIcon)});
}

void PaintCardView::Describe(TypeBuilder<PaintCardView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_primaryColor), FIELD(_secondaryColor), FIELD(_title), FIELD(_amount),
                                 FIELD(_stroke), FIELD(_glowFxBlueprint), FIELD(_glow), FIELD(_enabledGlow)});
}

void CurrencyCardView::Describe(TypeBuilder<CurrencyCardView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_icon), FIELD(_title), FIELD(_amount), FIELD(SoftCurrencyIcon),
                                 FIELD(HardCurrencyIcon), FIELD(_softCurrencyNameKey), FIELD(_hardCurrencyNameKey)});
}

void ClassTokenCardView::Describe(TypeBuilder<ClassTokenCardView>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_playerClassCard, .Required = true), FIELD(_tokenAmount), FIELD(_animatedProgress)});
}

void BattlePassLevelsView::Describe(TypeBuilder<BattlePassLevelsView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_countRef)});
}

void LootCardView::Describe(TypeBuilder<LootCardView>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_itemCard), FIELD(_currencyCard), FIELD(_paintCard), FIELD(_playerClassCard), FIELD(_classTokenCard)});
}

}
