/*
 * Couples a view that shows a count out of a total with the setting that queues it as a notice.
 * The nested Setting holds the two numbers, names the blueprint and passes itself to Show, so that
 * whoever queues it needs no access to the view. The view comes from the pool and returns there
 * after its fades, which is why it has a TearDown.
 */
#pragma once

#include "engine/base/curve.h"
#include "ui/notifications/base_non_blocking_notification_setting.h"

namespace Lib::Engine
{

class CanvasGroup;
class TextLabel;

}

namespace Lib::Engine::UI::ModalWindows
{

// How many advertisements of those that the crate takes have been watched.
class MegacrateUpdateNotificationView final : public SceneBehaviour, public Pooling::ITearDown
{
public:
    class Setting final
        : public NonBlockingNotifications::BaseNonBlockingNotificationSetting<MegacrateUpdateNotificationView>
    {
    public:
        const std::int32_t ImpressionsCurrent;
        const std::int32_t ImpressionsRequired;

        Setting(NonBlockingNotifications::NotificationPosition position, std::int32_t impressionsCurrent,
                std::int32_t impressionsRequired)
            : BaseNonBlockingNotificationSetting(position),
              ImpressionsCurrent(impressionsCurrent),
              ImpressionsRequired(impressionsRequired)
        {}

    private:
        // Joined to the base path this gives
        // UI/NonBlockingNotifications/MegacrateUpdateNotificationView, so it has to match the
        // blueprint's path among the preloaded files.
        std::string BlueprintName() const override { return "MegacrateUpdateNotificationView"; }
        Task<> ShowImpl(MegacrateUpdateNotificationView& view) override { return view.Show(*this); }
    };

    // The task is cancelled when the node goes off before the end.
    Task<> Show(const Setting& setting);

    // The fades leave the node at whatever scale their curve ended on, so it is set back to 1 for
    // the next use.
    void TearDown() override { GetTransform().SetLocalScale(Vector3(1)); }

    static void Describe(TypeBuilder<MegacrateUpdateNotificationView>& type);

private:
    Fiber Play(TaskSource<> over);
    Fiber Fade(float seconds, bool isComing);

    Ref<CanvasGroup> _canvasGroup;
    Ref<TextLabel> _progressText;

    // all in seconds
    float _hideAfterSeconds = 2;
    // A length and not a rate: a bigger value makes a slower fade.
    float _fadeInAnimationSpeed = 0.2f;
    float _fadeOutAnimationSpeed = 0.5f;

    Curve _fadeInUniformScaleAnimationCurve;
    Curve _fadeOutUniformScaleAnimationCurve;
};

}
