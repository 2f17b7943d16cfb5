#pragma once

#include "screens/names.h"
#include "ui/navigation/i_go_back_event_target.h"
#include "ui/routing/ui_route.h"

namespace App::Client::Meta::Routes
{
struct MetaRateUsRoute;
}

namespace App::Client::Meta::Views
{

class StarButton final : public SceneBehaviour
{
public:
    void SetState(bool isFilled);

    static void Describe(TypeBuilder<StarButton>& type);

private:
    void OnEnabled() override { SetState(false); }

    Ref<SceneNode> _star;
    Ref<SceneNode> _starEmpty;
};

// Asks for one to five stars, and then sends the player to the game's page in its store. Accounts of the motivating
// test get a feedback panel for a low rating instead; what they write there goes nowhere.
class RateUsView final : public SceneBehaviour,
                         public UI::Routing::IUIRouteView<Routes::MetaRateUsRoute>,
                         public UI::Navigation::IGoBackEventTarget
{
public:
    void Init(const std::shared_ptr<Routes::MetaRateUsRoute>& route) override;
    void RateUs(int stars);
    void GoBack(UI::Navigation::GoBackEventData& eventData) override;

    static void Describe(TypeBuilder<RateUsView>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    Fiber AnswerRating(int stars);
    Fiber SetStars(int stars);
    void Hide();
    void GoToStore();

    Ref<CanvasGroup> _canvasGroup;
    std::vector<Ref<StarButton>> _stars;
    Ref<Button> _closeButton;
    Ref<Button> _reviewSendButton;
    Ref<SceneNode> _reviewPopup;

    FiberHandle _answer;
    Unsubscriber _unsubscriber;
};

}
