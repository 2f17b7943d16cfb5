#pragma once

#include "config/meta/store_hints.h"
#include "engine_support/pooling/poolable_object.h"
#include "screens/store/store_popup_buy.h"

namespace Mechanic::Store::Impl::Client
{

// One line of what a crate may contain.
class HintEntry final : public Lib::Engine::SceneBehaviour
{
public:
    void Initialize(const Meta::Configs::StoreProductDescriptionWithHints& description);

    static void Describe(Lib::Engine::TypeBuilder<HintEntry>& type);

private:
    Lib::Engine::Ref<Lib::Engine::Image> _icon;
    Lib::Engine::Ref<Lib::Localization::LocalizedGlyphweaveComponent> _text;
    Meta::Configs::Image _armorIcon; // is drawn larger
};

// What a crate always drops and what it may drop.
class CrateHintsView final : public Lib::Engine::SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    // Gives its lines back, also when a window around it goes into its pool.
    void TearDown() override;

    // Tells whether the crate has hints. Without any it shows nothing.
    bool Init(const Meta::Configs::StoreProductConfig& crate);

    static void Describe(Lib::Engine::TypeBuilder<CrateHintsView>& type);

private:
    using Hints = std::vector<Meta::Configs::StoreProductDescriptionWithHints>;

    void Fill(Lib::Engine::SceneNode& root, const Hints& hints);

    // Each is hidden while it has no hints, with the heading that it may hold.
    Lib::Engine::Ref<Lib::Engine::SceneNode> _alwaysDropRoot;
    Lib::Engine::Ref<Lib::Engine::SceneNode> _chancedDropRoot;

    Lib::Engine::Ref<HintEntry> _hintEntryBlueprint;
    std::vector<Lib::Engine::Ref<HintEntry>> _hintEntries; // at first the file's samples
};

// The popup of a crate. For one without hints it doesn't open.
class StorePopupBuyChestWithHints final : public StorePopupBuy
{
public:
    void Show(const StoreProductViewModel& product, bool isPurchasable) override;
    void Hide(bool isImmediately) override;

    static void Describe(Lib::Engine::TypeBuilder<StorePopupBuyChestWithHints>& type);

private:
    void OnStarted() override;
    void OnButtonShowContents();

    Lib::Engine::Ref<CrateHintsView> _hints;
    Lib::Engine::Ref<Lib::Engine::Button> _buttonShowContents;

    // An IInitializable<const CrateConfig*> that shows itself. Without one its button is hidden.
    Lib::Engine::Ref<Lib::Engine::Component> _contentPopup;
};

}
