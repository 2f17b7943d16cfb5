#include "screens/main/header/currency_display_component.h"

#include "app/meta/meta_facade.h"
#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/text_label.h"
#include "meta/leagues/league_messages.h"
#include "meta/states/currency_state.h"
#include "screens/meta_access.h"
#include "ui/flying/flying_items_component.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using namespace MetaStore;
using Mechanic::League::Messages::RequestLeagueRewardMessage;

void CurrencyDisplayComponent::OnCreated()
{
    _lastValueStorage.emplace(Format("CurrencyDisplay#Last_{0}", _currencyType), 0);
    _textFormat = _countText->Caption();
    UpdateText(0);
}

void CurrencyDisplayComponent::OnEnabled()
{
    if (HasStarted())
        SubscribeToState();
}

void CurrencyDisplayComponent::OnDisabled()
{
    _unsubscriber.UnsubscribeAll();
    StopCounting();
    _nextFlyingOrigin = nullptr;
    _updateFrozen = false;
}

void CurrencyDisplayComponent::SubscribeToState()
{
    using Self = CurrencyDisplayComponent;
    auto& facade = MetaFacade::Current();
    const Delegate<void()> read(this, &Self::ReadState);
    _unsubscriber.Add(ToObservable(facade.GetStateProperty<States::CurrencyState>()).Subscribe(read));
    _unsubscriber.Add(ToObservable(facade.IsReady(), false).Subscribe(read));
    SubscribeAndFireWith(_value, {this, &Self::HandleCurrency}, _unsubscriber);

    AddListenerWith(_flyingDestination->FirstReactionEvent, {this, &Self::OnDestinationFirstReaction}, _unsubscriber);
    HearMessage<RequestLeagueRewardMessage>({this, &Self::OnRequestLeagueRewardMessage}, _unsubscriber);
    HearMessage<FreezeCurrencyUpdateMessage>({this, &Self::OnFreezeCurrencyUpdateMessage}, _unsubscriber);
    HearMessage<UnfreezeCurrencyUpdateMessage>({this, &Self::OnHandleUnfreezeCurrencyUpdateMessage}, _unsubscriber);
}

int CurrencyDisplayComponent::GetCurrency() const
{
    // until then the record may hold zeros, which would be stored as the player's amounts
    auto& facade = MetaFacade::Current();
    if (!facade.IsReady().Value())
        return NO_DATA;

    const auto state = facade.GetStateProperty<States::CurrencyState>().Value();
    return _currencyType == CurrencyType::Hard ? state->PlayerCurrencies.HardCurrency
                                               : state->PlayerCurrencies.SoftCurrency;
}

void CurrencyDisplayComponent::HandleCurrency(const int& amount)
{
    if (amount == NO_DATA)
        return UpdateText(0);
    if (_updateFrozen)
        return;

    StopCounting();
    const int last = _lastValueStorage->Value();
    if (amount != last)
        _lastValueStorage->SetValue(amount);
    UpdateText(std::min(last, amount));
    if (last >= amount)
        return;

    if (SuppressFlyingItems && !_nextFlyingOrigin)
        return AnimateText(last, amount);

    _animatedFromValue = last;
    StartFiber(*this, TriggerFlyingItems(amount - last));
}

Fiber CurrencyDisplayComponent::TriggerFlyingItems(int units)
{
    // by then a new screen is laid out, and both ends are in their places
    co_await EndOfFrame();
    _flyingItems->Animate(units, {}, std::exchange(_nextFlyingOrigin, nullptr));
}

void CurrencyDisplayComponent::OnDestinationFirstReaction()
{
    if (_arrivalSound)
        _arrivalSound->GetAudioData().Play();
    if (const auto from = std::exchange(_animatedFromValue, std::nullopt))
        AnimateText(*from, _lastValueStorage->Value());
}

void CurrencyDisplayComponent::AnimateText(int from, int to)
{
    const Delegate<void(int)> show(this, &CurrencyDisplayComponent::UpdateText);
    _count = TweenTo([from] { return from; }, show, to, COUNT_SECONDS);
}

void CurrencyDisplayComponent::StopCounting()
{
    _count.Kill();
    _animatedFromValue.reset();
}

void CurrencyDisplayComponent::UpdateText(int amount) { _countText->SetCaption(Format(_textFormat, amount)); }

void CurrencyDisplayComponent::OnRequestLeagueRewardMessage(const RequestLeagueRewardMessage& message)
{
    _nextFlyingOrigin = message.FlyingOrigin.As<UI::FlyingItems::FlyingOriginComponent>();
}

void CurrencyDisplayComponent::OnHandleUnfreezeCurrencyUpdateMessage(const UnfreezeCurrencyUpdateMessage&)
{
    if (std::exchange(_updateFrozen, false) && IsOn())
        HandleCurrency(_value.Value());
}

void Describe(EnumBuilder<CurrencyDisplayComponent::CurrencyType>& values)
{
    values.Define({VALUE(Hard), VALUE(Soft)});
}

void CurrencyDisplayComponent::Describe(TypeBuilder<CurrencyDisplayComponent>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_countText, .Required = true),
        FIELD(_flyingItems, .Required = true),
        FIELD(_flyingDestination, .Required = true),
        FIELD(_arrivalSound),
        FIELD(_currencyType),
    });
}

}
