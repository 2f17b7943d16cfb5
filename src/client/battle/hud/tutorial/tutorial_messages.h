#pragma once

#include "client/battle/hud/hud_names.h"
#include "engine/base/event_list.h"
#include "engine/loop/fiber.h"
#include "server/tutorial/tutorial_views.h"

#include <optional>

// How a tutorial speaks to the player.
namespace App::Client::Battle::Views
{

// Open from Show until Close, which its button calls or its time.
class TutorialBanner final : public Mechanic::Battle::Tutorial::ATutorialBanner
{
public:
    void Show(const Mechanic::Battle::Tutorial::ShowBannerStage& stage) override;
    // An open one finishes its stage.
    void Close();

    static void Describe(TypeBuilder<TutorialBanner>& type);

private:
    Lib::Engine::Fiber CloseAfter(float seconds);

    // either may be none
    Ref<Image> Illustration;
    Ref<TextLabel> Text;

    Lib::Engine::FiberHandle _timer;
    const Mechanic::Battle::Tutorial::ShowBannerStage* _stage = nullptr;
};

// A bubble with a hint. It goes and comes again to show another one.
class TutorialText final : public Mechanic::Battle::Tutorial::ATutorialText
{
public:
    enum class HorizontalLayout
    {
        Left,
        Right
    };

    // The text that it has already changes nothing, even while it is hidden.
    void SetText(std::string_view localizationKey) override;
    void Show();
    void Hide() override;
    bool IsShown() const;

    // An open bubble moves when it has gone.
    void ShiftPosition(int offsetX, int offsetY);
    // The other one hangs it on its parent's other side.
    void SetHorizontalLayout(HorizontalLayout layout);

    static void Describe(TypeBuilder<TutorialText>& type);

private:
    void OnCreated() override;
    void OnTransitionCompleted(bool isShown);
    void ShowText(std::string_view localizationKey);
    void TakeNextPlace();

    Ref<TextLabel> _text;
    Ref<AnimatedShowing> _animatedShowing;

    HorizontalLayout _horizontalLayout = HorizontalLayout::Right;
    std::optional<std::string> _nextKey; // waits until the bubble is gone
    Vector2 _nextShift{0};               // so does this
};

}
