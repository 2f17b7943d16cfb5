/*
 * Plays one progress notice on its view. Show writes the caption and starts the Play fiber, which
 * fades in, holds, fades out and then completes the task that Show has returned. Both fades drive
 * the alpha and the scale from one fraction of the elapsed time.
 */
#include "ui/notifications/megacrate_update_notification_view.h"

#include "engine/base/format.h"
#include "engine/ui/text_label.h"
#include "engine_support/timing/utility.h"

namespace Lib::Engine::UI::ModalWindows
{

using Utils::Utility;

Task<> MegacrateUpdateNotificationView::Show(const Setting& setting)
{
    // With 3 watched of 5 the label reads 3/5.
    _progressText->SetCaption(Format("{0}/{1}", setting.ImpressionsCurrent, setting.ImpressionsRequired));
    TaskSource<> over;
    // Play gets a copy of the source, since this local is gone once Show returns and the fiber
    // runs on.
    StartFiber(*this, Play(over));
    return over.GetTask();
}

Fiber MegacrateUpdateNotificationView::Play(TaskSource<> over)
{
    co_await Fade(_fadeInAnimationSpeed, true);
    co_await Seconds(_hideAfterSeconds);
    co_await Fade(_fadeOutAnimationSpeed, false);
    over.SetResult();
}

Fiber MegacrateUpdateNotificationView::Fade(float seconds, bool isComing)
{
    return Utility::StartTimerWithProgressEnum(seconds, [this, seconds, isComing](float elapsed) {
        // From the end onwards the part is exactly 1, and a length of zero gives 1 without a
        // division. For a length of 0.5, an elapsed 0.1 gives 0.2: alpha 0.2 when coming, 0.8 when
        // going.
        const float part = elapsed < seconds ? elapsed / seconds : 1;
        _canvasGroup->SetAlpha(isComing ? part : 1 - part);
        Utility::AnimateUniformScale(
            GetTransform(), isComing ? _fadeInUniformScaleAnimationCurve : _fadeOutUniformScaleAnimationCurve, part);
    });
}

void MegacrateUpdateNotificationView::Describe(TypeBuilder<MegacrateUpdateNotificationView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_canvasGroup, .Required = true),
        FIELD(_progressText, .Required = true),
        FIELD(_hideAfterSeconds),
        FIELD(_fadeInAnimationSpeed),
        FIELD(_fadeOutAnimationSpeed),
        FIELD(_fadeInUniformScaleAnimationCurve),
        FIELD(_fadeOutUniformScaleAnimationCurve),
    });
}

}
