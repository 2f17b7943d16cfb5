/*
 * Declares the tab switcher of the settings window and the button and page pair it works on. The
 * window sets the account tab's availability first and then picks a page. After that the clicks,
 * listened to while the component is enabled, do the switching.
 */
#pragma once

#include "app/settings_menu/names.h"
#include "engine/base/color.h"

namespace Mechanic::Settings::View
{

// The pages of the settings. A tab is available while its button is.
class SettingsMenuTabs final : public SceneBehaviour
{
public:
    // Two references into the scene with no state of their own, which is why SetActive can be
    // const although it changes what is shown.
    class Tab
    {
    public:
        bool IsAvailable() const;
        bool IsActive() const;
        Button& GetButton() const;

        void SetActive(bool isActive, const Lib::Engine::Color& activeColor,
                       const Lib::Engine::Color& unactiveColor) const;

        static void Describe(TypeBuilder<Tab>& type);

    private:
        Ref<Button> _button;
        Ref<SceneNode> _tabRoot;
    };

    bool ShowAccountTab() const;
    void SetShowAccountTab(bool isShown);
    // Taking away the selected tab also moves the selection on; making a tab available leaves the
    // selection alone.
    void SetTabAvailable(const Button& button, bool isAvailable);

    // Doesn't check that the account tab is available; that is up to the caller.
    void SwitchToAccountTab();
    void SwitchToFirstAvailableTab();

    static void Describe(TypeBuilder<SettingsMenuTabs>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _listeners.UnsubscribeAll(); }

    const Tab& GetTabByButton(const Button& button) const;
    void SwitchToTab(const Tab& selected);

    Lib::Engine::Color _activeColor = Lib::Engine::Color::White();
    Lib::Engine::Color _unactiveColor = Lib::Engine::Color::White();
    std::vector<Tab> _tabs;
    // Marks which of _tabs is the account one; the tab is found by this button.
    Ref<Button> _accountButton;

    Unsubscriber _listeners;
};

}
