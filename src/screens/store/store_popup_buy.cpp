#include "screens/store/store_popup_buy.h"

#include "config/meta/store_config.h"
#include "core/bus/message_pub_sub.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine/ui/theme.h"
#include "engine_support/localization/localized_glyphweave_component.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace Mechanic::Store::Impl::Client
{

using namespace Lib::Engine;
using App::Statistics::Client::ClientStatisticsInitializer;

void StorePopupBuy::OnStarted()
{
    _buttonBy->OnClick().Add({this, &StorePopupBuy::OnButtonBuy});
    _buttonClose->OnClick().Add({this, &StorePopupBuy::Close});
}

void StorePopupBuy::Show(const StoreProductViewModel& product, bool isPurchasable)
{
    auto& config = Deref(product.Config);
    _config = &config;
    _buttonBy->SetInteractable(isPurchasable);
    _byBlocker->SetEnabled(!isPurchasable);

    auto& price = config.Price;
    _title->SetLocalizedText(config.Title());
    _count->SetCaption(Format("{0}", product.Amount));
    _price->SetCaption(price.CurrencyType == Model::CurrencyType::Real
                           ? config.GetLocalizedPrice()
                           : Format(_notRealPriceFormat, price.CurrencyType, price.Amount));
    _price->SetColor(Theme::Color(isPurchasable ? "text" : "bad"));
    _icon->SetSprite(config.Icon);

    Node().SetActive(true);
    FadeTo(1, &StorePopupBuy::TakeInput);

    _isReportedShown = true;
    if (auto* statistics = ClientStatisticsInitializer::FindFacade())
        statistics->PopupShow(TypeOf(*this).Name, config.MetaUid());
}

void StorePopupBuy::ReportHidden()
{
    auto* statistics = ClientStatisticsInitializer::FindFacade();
    if (std::exchange(_isReportedShown, false) && statistics)
        statistics->PopupHide(TypeOf(*this).Name);
}

void StorePopupBuy::Hide(bool isImmediately)
{
    ReportHidden();
    _fader->SetInteractable(false);
    if (!isImmediately)
        return FadeTo(0, &StorePopupBuy::Deactivate);

    _fade.Kill();
    _fader->SetAlpha(0);
    Deactivate();
}

// The fade before it ends here: else a fade-out would switch off the next product's popup.
void StorePopupBuy::FadeTo(float alpha, void (StorePopupBuy::*then)())
{
    _fade.Kill();
    _fade = TweenTo(*_fader, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, _showAnimationTime)
                .OnComplete({this, then});
}

void StorePopupBuy::TakeInput() { _fader->SetInteractable(true); }

void StorePopupBuy::Deactivate() { Node().SetActive(false); }

void StorePopupBuy::OnButtonBuy()
{
    Lib::Basis::MessagePubSub::Instance().Publish<StorePopupBuyButtonClickedMessage>({_config});
    Hide(false);
}

void StorePopupBuy::Describe(TypeBuilder<StorePopupBuy>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_showAnimationTime),
        FIELD(_fader, .Required = true),
        FIELD(_buttonBy, .Required = true),
        FIELD(_byBlocker, .Required = true),
        FIELD(_buttonClose, .Required = true),
        FIELD(_icon, .Required = true),
        FIELD(_count, .Required = true),
        FIELD(_price, .Required = true),
        FIELD(_title, .Required = true),
        FIELD(_notRealPriceFormat),
    });
    type.Operations({OPERATION(Close)});
}

}
