#include "screens/main/header/currency_view.h"

#include "app/meta/meta_facade.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/text_label.h"
#include "meta/states/currency_state.h"

namespace App::Client::Meta::Views
{

void CurrencyView::OnStarted() { MetaFacade::Current().GetScope<States::CurrencyState>()->BindView(*this); }

void CurrencyView::OnDestroyed()
{
    if (auto* facade = MetaFacade::Find())
        facade->GetScope<States::CurrencyState>()->UnbindView(*this);
}

void CurrencyView::ApplyState(const std::shared_ptr<States::CurrencyState>& state)
{
    const auto print = [](const Ref<TextLabel>& label, std::int32_t amount) {
        if (label)
            label->SetCaption(std::to_string(amount));
    };
    auto& currencies = state->PlayerCurrencies;
    print(_hardMoney, currencies.HardCurrency);
    print(_softMoney, currencies.SoftCurrency);
    print(_lootPoints, currencies.CurrenciesData.LootPoints);
    print(_armorExperience, currencies.CurrenciesData.ArmorExperience);
}

void CurrencyView::Describe(TypeBuilder<CurrencyView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_hardMoney), FIELD(_softMoney), FIELD(_lootPoints), FIELD(_armorExperience)});
}

}
