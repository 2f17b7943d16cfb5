#pragma once

#include "ui/animated/animated_showing.h"
#include "ui/modals/base_modal_setting.h"

namespace Lib::Engine::UI::ModalWindows
{

// For a view that comes and goes by the AnimatedShowing on its node, as Kit/Window has one.
template <class T>
class AAnimatedModalSetting : public BaseModalSetting<T>
{
protected:
    virtual void InitView(T& view) = 0;

    // when it is no longer seen
    virtual void FinalizeView(T&) {}

    void OnViewShown(T& view) override
    {
        if (auto showing = ShowingOf(view))
            showing->AnimateEntrance();
        InitView(view);
    }

    AModalSetting::HideTask OnViewHiding(T& view) override { return AnimateOut(&view); }

private:
    static auto ShowingOf(T& view) { return view.Node().template FindComponent<AnimatedElements::AnimatedShowing>(); }

    // the clean-up keeps the setting until this has ended
    Task<> AnimateOut(Ref<T> view)
    {
        if (auto showing = ShowingOf(*view))
            co_await showing->AnimateIsShown(false).Task();
        if (view)
            FinalizeView(*view);
    }
};

}
