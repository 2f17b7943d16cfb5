#pragma once

namespace App::Client::Shared::States
{

struct WidgetState
{
    bool IsVisible;

    explicit WidgetState(bool isVisible) : IsVisible(isVisible) {}

    void Show() { IsVisible = true; }
    void Hide() { IsVisible = false; }
};

struct ButtonState : WidgetState
{
    bool IsEnabled;

    ButtonState(bool isVisible, bool isEnabled) : WidgetState(isVisible), IsEnabled(isEnabled) {}

    void Enable() { IsEnabled = true; }
    void Disable() { IsEnabled = false; }
};

}
