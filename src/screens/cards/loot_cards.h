#pragma once

#include "config/loot/plain_drops.h"
#include "engine_support/pooling/poolable_object.h"
#include "meta/names.h"
#include "net/meta/protocol/meta_loot.h"
#include "screens/cards/entity_views.h"
#include "ui/views/initializable_ref.h"

namespace Lib::Engine
{
class Graphic;
class ParticleSystem;
}

namespace Lib::Engine::UI
{
class AnimatedProgress;
}

// Cards for what a player was given. Each part of a card may be left out. All can be filled before they have ever been
// active.

namespace App::Client::Meta::Views
{

class StatListView;

// A pooled effect on a card. It marks a rare reward, so a card that only shows what one could get has none.
class RareGlow
{
public:
    void Show(const Ref<SceneNode>& blueprint, const Ref<RectTransform>& place);
    void Free();

    // when the card goes back to its pool, and the effect by itself to its own
    void Forget() { _instance = {}; }

private:
    Ref<SceneNode> _instance;
};

// Light in the colours of whatever it lies on.
class CardGlowView final : public SceneBehaviour
{
public:
    // sparks take colours between the two
    void SetColor(const Lib::Engine::Color& mainColor, const Lib::Engine::Color& additionalColor);

    static void Describe(TypeBuilder<CardGlowView>& type);

private:
    std::vector<Ref<Lib::Engine::Graphic>> _customUiMeshes;
    std::vector<Ref<Lib::Engine::ParticleSystem>> _uiParticles;
};

class ItemCardView final : public SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    struct ItemGlowFX
    {
        std::uint32_t Grade = 0;
        Ref<SceneNode> GlowFXBlueprint;

        static void Describe(TypeBuilder<ItemGlowFX>& type);
    };

    // What can't be worn changes nothing, and neither does none.
    void Init(const Configs::IItemConfig* item);
    void Init(const Configs::AWearableMetaItemConfig* item);

    void TearDown() override { _glowInstance.Forget(); }

    static void Describe(TypeBuilder<ItemCardView>& type);

private:
    std::string TitleOf(const Configs::AWearableItemConfig& item) const;
    void SetGlowEffect(const Configs::AWearableItemConfig& item);

    Ref<TextLabel> _caption;
    Ref<TextLabel> _title;
    bool _includeRarityInTitle = true;
    Ref<StatListView> _stats;
    Ref<RectTransform> _glow;
    std::vector<ItemGlowFX> _gradeFxBlueprints; // a grade without one doesn't glow
    bool _enableGlow = true;
    RareGlow _glowInstance;
};

class PlayerClassCardView final : public SceneBehaviour, public UI::IInitializable<const Configs::PlayerClassConfig*>
{
public:
    // none changes nothing
    void Init(const Configs::PlayerClassConfig* const& playerClassConfig) override;

    static void Describe(TypeBuilder<PlayerClassCardView>& type);

private:
    void Setup(const Configs::PlayerClassConfig& playerClassConfig);

    Ref<TextLabel> _title;
    Ref<Image> _icon;
    Ref<CardGlowView> _fx;
    Ref<PlayerClassCardView> _insideCard; // shows the same class
    bool _useSquareIcon = false;
};

class PaintCardView final : public SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    void Init(const Configs::ItemColorConfig& color, int amount);
    void Init(const Configs::ItemColorConfig& color);

    void TearDown() override { _cardFxInstance.Forget(); }

    static void Describe(TypeBuilder<PaintCardView>& type);

private:
    Ref<Image> _primaryColor;
    Ref<Image> _secondaryColor;
    Ref<TextLabel> _title;
    Ref<TextLabel> _amount;
    Ref<SceneNode> _stroke; // of legendary paint
    Ref<SceneNode> _glowFxBlueprint;
    Ref<RectTransform> _glow;
    bool _enabledGlow = true;
    RareGlow _cardFxInstance;
};

class CurrencyCardView final : public SceneBehaviour
{
public:
    using CurrencyType = Mechanic::Store::Model::CurrencyType;

    Ref<Lib::Engine::Sprite> SoftCurrencyIcon;
    Ref<Lib::Engine::Sprite> HardCurrencyIcon;

    void Init(CurrencyType currencyType, int amount);

    static void Describe(TypeBuilder<CurrencyCardView>& type);

private:
    std::pair<Ref<Lib::Engine::Sprite>, std::string> GetCurrencyIcon(CurrencyType currencyType) const;

    Ref<Image> _icon;
    Ref<TextLabel> _title;
    Ref<TextLabel> _amount;
    std::string _softCurrencyNameKey;
    std::string _hardCurrencyNameKey;
};

// Its bar runs from before the gain to what the player has now, and again when a newer inventory says more.
class ClassTokenCardView final : public SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    void Init(const Configs::ClassTokenDrop& classTokenDrop, int amount);

    void TearDown() override { _class = nullptr; }

    static void Describe(TypeBuilder<ClassTokenCardView>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void DrawProgress();

    Ref<PlayerClassCardView> _playerClassCard;
    Ref<TextLabel> _tokenAmount;
    Ref<UI::AnimatedProgress> _animatedProgress;

    const Configs::PlayerClassConfig* _class = nullptr;
    int _amount = 0;
    std::pair<int, int> _drawn; // tokens, requirement
    Unsubscriber _unsubscriber;
};

class BattlePassLevelsView final : public SceneBehaviour
{
public:
    void Init(const Mechanic::Meta::Models::IMetaLoot& data) { InitLevels(data.GetAmount()); }
    void InitLevels(int levels) { _countRef.Init(levels); }

    static void Describe(TypeBuilder<BattlePassLevelsView>& type);

private:
    UI::InitializableRef<int> _countRef;
};

// One card for any loot but a battle pass and its levels.
class LootCardView final : public SceneBehaviour
{
public:
    void Init(const Mechanic::Meta::Models::IMetaLoot& loot);

    static void Describe(TypeBuilder<LootCardView>& type);

private:
    // The card that it gives is on, and the others are off.
    template <class T>
    T* ToggleCard(const Ref<T>& viewToEnable);
    void ToggleCard(const SceneBehaviour* viewToEnable);

    Ref<ItemCardView> _itemCard;
    Ref<CurrencyCardView> _currencyCard;
    Ref<PaintCardView> _paintCard;
    Ref<PlayerClassCardView> _playerClassCard;
    Ref<ClassTokenCardView> _classTokenCard;
};

}
