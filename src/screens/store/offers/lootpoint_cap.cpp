/*
 * Shows the loot point cap in two ways, both read from CurrencyState. The view rewrites its label
 * with each state it receives while enabled; the message is a separate task that looks at the
 * state once and opens a popup if the cap is reached.
 */
#include "screens/store/offers/lootpoint_cap.h"

#include "app/views/confirmation_popup.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/text_label.h"
#include "meta/states/currency_state.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

#include <fmt/format.h>

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

void LootpointCapView::OnEnabled()
{
    FollowState<States::CurrencyState>([this](auto& state) { ApplyState(*state); }, _unsubscriber);
}

void LootpointCapView::ApplyState(const States::CurrencyState& state)
{
    auto& cap = state.LootpointCap;
    ShowPart(_panel, cap.Cap > 0);
    WriteValue(_text,
               fmt::format("<color={}>{}</color> / {}", _currentLootpointsColor.ToHex(), cap.CurrentAmount, cap.Cap));
}

Fiber LootpointCapReachedUserMessage::TryShow()
{
    const auto cap = StateOf<States::CurrencyState>().Value()->LootpointCap;
    // No cap, or room left under it, ends the task without a popup: of 300, 299 stops here and 300
    // goes on.
    if (cap.Cap <= 0 || cap.CurrentAmount < cap.Cap)
        co_return;

    // Whole hours, then the minutes left over: 3725 seconds give 1 and 62 % 60 = 2, so ": 01:02".
    // Seconds are cut off.
    const auto reset = Format(": {0:00}:{1:00}", cap.SecondsToReset / 3600, cap.SecondsToReset / 60 % 60);
    const auto popup = Shared::Messages::ShowMessage("{{message.popup.lootbox_open.text_limit_reached}}" + reset,
                                                     "{{message.popup.lootbox_open.title}}");
    co_await popup->HiddenTask();
}

void LootpointCapView::Describe(TypeBuilder<LootpointCapView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_panel), FIELD(_text, .Required = true), FIELD(_currentLootpointsColor)});
}

}
