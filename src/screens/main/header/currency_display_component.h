#pragma once

#include "core/bus/reactive_property.h"
#include "engine/tween/tween.h"
#include "engine_support/prefs/player_preference.h"
#include "screens/main/header/header_messages.h"
#include "screens/names.h"

#include <optional>

namespace Lib::Engine::UI::FlyingItems
{
class FlyingDestinationComponent;
class FlyingItemsComponent;
class FlyingOriginComponent;
}

namespace Mechanic::League::Messages
{
struct RequestLeagueRewardMessage;
}

namespace App::Client::Meta::Views
{

// A counter of gold or crystals.
//
// All counters of a currency share the amount that was shown last, also between runs. What has come since then is
// counted up once: when the first flying item arrives, or at once where none fly. Less is shown at once.
class CurrencyDisplayComponent final : public SceneBehaviour
{
public:
    enum class CurrencyType : std::int32_t
    {
        Hard = 0,
        Soft = 1,
    };

    // Items then fly only from a place that a screen has announced.
    bool SuppressFlyingItems = false;

    static void Describe(TypeBuilder<CurrencyDisplayComponent>& type);

private:
    static constexpr int NO_DATA = -1;
    static constexpr double COUNT_SECONDS = 1;

    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override { SubscribeToState(); }
    void OnDisabled() override;

    void SubscribeToState();
    int GetCurrency() const;
    void ReadState() { _value.SetToggleValue(GetCurrency()); }
    void HandleCurrency(const int& amount);
    Fiber TriggerFlyingItems(int units);
    void OnDestinationFirstReaction();
    void AnimateText(int from, int to);
    void StopCounting();
    void UpdateText(int amount);

    void OnRequestLeagueRewardMessage(const Mechanic::League::Messages::RequestLeagueRewardMessage& message);
    void OnFreezeCurrencyUpdateMessage(const MetaStore::FreezeCurrencyUpdateMessage&) { _updateFrozen = true; }
    void OnHandleUnfreezeCurrencyUpdateMessage(const MetaStore::UnfreezeCurrencyUpdateMessage&);

    Ref<TextLabel> _countText; // its authored text is the format
    Ref<UI::FlyingItems::FlyingItemsComponent> _flyingItems;
    Ref<UI::FlyingItems::FlyingDestinationComponent> _flyingDestination;
    AudioKey* _arrivalSound = nullptr; // may be none
    CurrencyType _currencyType = CurrencyType::Hard;

    bool _updateFrozen = false;
    Lib::Basis::IntReactiveProperty _value{NO_DATA};
    std::optional<Lib::Engine::Prefs::PlayerPreference<int>> _lastValueStorage;
    std::optional<int> _animatedFromValue; // while a count waits for the first item
    Lib::Engine::Tween _count;
    std::string _textFormat;
    Ref<UI::FlyingItems::FlyingOriginComponent> _nextFlyingOrigin;
    Unsubscriber _unsubscriber;
};
void Describe(Lib::Engine::EnumBuilder<CurrencyDisplayComponent::CurrencyType>& values);

}
