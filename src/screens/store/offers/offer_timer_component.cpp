#include "screens/store/offers/offer_timer_component.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"

namespace App::Client::Meta::Views::Offers
{

using namespace Lib::Engine;

void OfferTimerComponent::Setup(const Offer& offer)
{
    _end = offer.ExpireAt();
    UpdateText(SecondsLeft());
}

void OfferTimerComponent::OnUpdate()
{
    if (!_end)
        return;

    const auto left = SecondsLeft();
    if (left != _shown)
        UpdateText(left);
    if (left > 0)
        return;

    _end.reset();
    if (const auto complete = OnTimerComplete)
        complete();
}

std::int64_t OfferTimerComponent::SecondsLeft() const
{
    const auto left = _end->Utc() - DateTime::UtcNow();
    return std::max<std::int64_t>(left.Ticks / TimeSpan::TicksPerSecond, 0);
}

void OfferTimerComponent::UpdateText(std::int64_t seconds)
{
    _shown = seconds;
    Lib::Localization::SetLocalizedText(*Node().FindComponent<TextLabel>(), TIMER_TEXT,
                                        {{{"[HOURS]", Format("{0:00}", seconds / 3600)},
                                          {"[MIN]", Format("{0:D2}", seconds / 60 % 60)},
                                          {"[SEC]", Format("{0:D2}", seconds % 60)}}});
}

void OfferTimerComponent::Describe(TypeBuilder<OfferTimerComponent>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<TextLabel>();
}

}
