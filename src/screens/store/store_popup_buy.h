#pragma once

#include "engine/scene/scene_behaviour.h"
#include "engine/tween/tween.h"
#include "meta/names.h"

namespace Lib::Engine
{

class Button;
class CanvasGroup;
class Image;
class TextLabel;

}

namespace Lib::Localization
{

class LocalizedGlyphweaveComponent;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

class StoreProductConfig;

}

namespace Mechanic::Store::Impl::Client
{

// A product as the store screen shows it.
struct StoreProductViewModel
{
    const Meta::Configs::StoreProductConfig* Config = nullptr;
    std::int32_t Amount = 0;
};

struct StorePopupBuyButtonClickedMessage
{
    const Meta::Configs::StoreProductConfig* ProductConfig = nullptr;
};

// Asks whether the player wants a product. It buys nothing itself: it publishes his answer.
class StorePopupBuy : public Lib::Engine::SceneBehaviour
{
public:
    // One that he can't buy is shown all the same.
    virtual void Show(const StoreProductViewModel& product, bool isPurchasable);
    virtual void Hide(bool isImmediately);
    void Close() { Hide(false); }

    static void Describe(Lib::Engine::TypeBuilder<StorePopupBuy>& type);

protected:
    void OnStarted() override;
    void OnDisabled() override { ReportHidden(); }

    const Meta::Configs::StoreProductConfig* _config = nullptr;

private:
    template <class T>
    using Ref = Lib::Engine::Ref<T>;

    void OnButtonBuy();
    void ReportHidden();
    void FadeTo(float alpha, void (StorePopupBuy::*then)());
    void TakeInput();
    void Deactivate();

    float _showAnimationTime = 0.2f;
    Ref<Lib::Engine::CanvasGroup> _fader;
    Ref<Lib::Engine::Button> _buttonBy;
    Ref<Lib::Engine::CanvasGroup> _byBlocker; // enabled while he can't buy
    Ref<Lib::Engine::Button> _buttonClose;
    Ref<Lib::Engine::Image> _icon;
    Ref<Lib::Engine::TextLabel> _count;
    Ref<Lib::Engine::TextLabel> _price;
    Ref<Lib::Localization::LocalizedGlyphweaveComponent> _title;
    std::string _notRealPriceFormat; // {0} is the currency's name, {1} the amount

    Lib::Engine::Tween _fade;
    bool _isReportedShown = false;
};

}
