/*
 * Keeps the crate's entry on screen in step with the ads state. From enabling to disabling, each
 * state that FollowState delivers goes to Show, which derives the panel, the button, the text, the
 * fill and the switchers from one AdsProgress, so they can't disagree.
 */
#include "screens/store/mega_crate/megacrate_presenter.h"

#include "app/client/client_app.h"
#include "engine/describe/type_builder.h"
#include "screens/meta_access.h"
#include "screens/store/mega_crate/megacrate_modal_view.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::Megacrate
{

using namespace Lib::Engine;

void MegacratePresenter::OnEnabled()
{
    FollowState<States::AdsMegacrateState>([this](auto& state) { Show(*state); }, _unsubscriber);
}

void MegacratePresenter::Show(const States::AdsMegacrateState& state)
{
    const AdsProgress progress{state.ImpressionsCount, state.ImpressionsRequired};
    ShowPart(_panel, progress.ToWatch > 0 && ClientApp::Instance().FeatureSwitcher().RewardedAdsEnabled());

    // The action keeps its own copy of progress, since the local ends with this call and the click
    // comes later.
    _button.Init([progress] { UI::ModalWindows::ShowModal<MegacrateModalView::Setting>(progress); });
    _progressText.Init(Format("{0}/{1}", progress.Watched, progress.ToWatch));
    // The casts keep the fraction: 2 of 5 gives 0.4, where whole-number division would give 0.
    // Nothing to watch gives 0 instead of a division by zero.
    _fill.Init(progress.ToWatch > 0 ? static_cast<float>(progress.Watched) / static_cast<float>(progress.ToWatch) : 0);
    for (auto* switcher :
         {&_borderColorSwitcher, &_gradientColorSwitcher, &_notificationActivitySwitcher, &_scaleAnimationSwitcher})
        switcher->Init(progress.IsComplete());
}

void MegacratePresenter::Describe(TypeBuilder<MegacratePresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_panel, .Required = true),
        FIELD(_button),
        FIELD(_progressText),
        FIELD(_fill),
        FIELD(_borderColorSwitcher),
        FIELD(_gradientColorSwitcher),
        FIELD(_notificationActivitySwitcher),
        FIELD(_scaleAnimationSwitcher),
    });
}

}
