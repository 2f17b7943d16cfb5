#pragma once

#include "engine/base/date_time.h"
#include "screens/store/offers/offer_components.h"

namespace App::Client::Meta::Views::Offers
{

// Counts down on the label of its node to an offer's end, by the device's clock: a pause of the app doesn't stretch it.
//
// It writes once a second. Switching it off ends the countdown without a word.
class OfferTimerComponent final : public SceneBehaviour
{
public:
    static constexpr const char* TIMER_TEXT = "[HOURS] {{terms.h}} [MIN] {{terms.min}} [SEC] {{terms.sec}}";

    // Called in the frame after the end, never inside Setup.
    Lib::Engine::Delegate<void()> OnTimerComplete;

    void Setup(const Offer& offer);

    static void Describe(TypeBuilder<OfferTimerComponent>& type);

private:
    void OnUpdate() override;
    void OnDisabled() override { _end.reset(); }

    std::int64_t SecondsLeft() const;
    void UpdateText(std::int64_t seconds);

    std::optional<Lib::Engine::DateTimeOffset> _end;
    std::int64_t _shown = 0; // seconds
};

}
