/*
 * Switches between the pages of the settings and hides tabs that aren't on offer. No separate
 * record of the selected tab is kept: a tab is available if its button's node is active and
 * selected if its page's node is. Clicks and the public switching methods end in SwitchToTab,
 * which goes over the whole list, turning one page on and the others off. Tabs are told apart by
 * address, so the code passes around references into _tabs and not copies.
 */
#include "app/settings_menu/settings_menu_tabs.h"

#include "core/bus/reactive_bridge_extensions.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"

namespace Mechanic::Settings::View
{

using namespace Lib::Engine;

bool SettingsMenuTabs::Tab::IsAvailable() const { return _button->Node().IsActive(); }

bool SettingsMenuTabs::Tab::IsActive() const { return _tabRoot->IsActive(); }

Button& SettingsMenuTabs::Tab::GetButton() const { return *_button; }

// Colours the button and its label and shows or hides the page in one go, so the three can't
// disagree. The label is used without a check, so a tab's button needs a TextLabel below it.
void SettingsMenuTabs::Tab::SetActive(bool isActive, const Color& activeColor, const Color& unactiveColor) const
{
    _button->Node().FindComponentBelow<TextLabel>(true)->SetColor(isActive ? Color::Black() : Color::White());
    _button->Target()->SetColor(isActive ? activeColor : unactiveColor);
    _tabRoot->SetActive(isActive);
}

void SettingsMenuTabs::OnEnabled()
{
    // The listener keeps the index and looks the tab up at the click. The list must therefore not
    // get shorter while the listeners are there.
    for (std::size_t i = 0; i < _tabs.size(); ++i)
        Lib::Basis::AddListenerWith(
            _tabs[i].GetButton().OnClick(),
            [self = Ref<SettingsMenuTabs>(this), i] { self->SwitchToTab(self->_tabs[i]); }, _listeners);
}

// Throws when the button belongs to no tab, so _accountButton has to be the button of one of the
// entries in _tabs.
auto SettingsMenuTabs::GetTabByButton(const Button& button) const -> const Tab&
{
    for (auto& tab : _tabs)
        if (&tab.GetButton() == &button)
            return tab;
    throw InvalidOperationError(Format("No tab has the button {0}.", button.Name()));
}

bool SettingsMenuTabs::ShowAccountTab() const { return GetTabByButton(*_accountButton).IsAvailable(); }

void SettingsMenuTabs::SetShowAccountTab(bool isShown) { SetTabAvailable(*_accountButton, isShown); }

void SettingsMenuTabs::SwitchToAccountTab() { SwitchToTab(GetTabByButton(*_accountButton)); }

void SettingsMenuTabs::SetTabAvailable(const Button& button, bool isAvailable)
{
    auto& tab = GetTabByButton(button);
    // Must come before the switch below: otherwise the search for an available tab could pick the
    // very one that is being taken away.
    tab.GetButton().Node().SetActive(isAvailable);
    if (!isAvailable && tab.IsActive())
        SwitchToFirstAvailableTab();
    // The node of the tab component itself is hidden when fewer than two tabs are left: of two
    // tabs, losing the account one leaves 1 and hides it, while 2 of three keep it visible.
    Node().SetActive(std::ranges::count_if(_tabs, &Tab::IsAvailable) > 1); // no choice, no tabs
}

// The order of _tabs decides which one is first. With none available an error is logged and the
// pages stay as they are.
void SettingsMenuTabs::SwitchToFirstAvailableTab()
{
    const auto first = std::ranges::find_if(_tabs, &Tab::IsAvailable);
    if (first == _tabs.end())
        return Logging::DebugLogger::LogError("No available tabs!");

    SwitchToTab(*first);
}

void SettingsMenuTabs::SwitchToTab(const Tab& selected)
{
    // A copy of a tab would match no address here and turn every page off, so the argument has to
    // be an element of _tabs.
    for (auto& tab : _tabs)
        tab.SetActive(&tab == &selected, _activeColor, _unactiveColor);
}

void SettingsMenuTabs::Tab::Describe(TypeBuilder<Tab>& type)
{
    type.Define({FIELD(_button, .Required = true), FIELD(_tabRoot, .Required = true)});
}

void SettingsMenuTabs::Describe(TypeBuilder<SettingsMenuTabs>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_activeColor), FIELD(_unactiveColor), FIELD(_tabs), FIELD(_accountButton, .Required = true)});
}

}
