#include "client/battle/hud/tutorial/tutorial_messages.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/localization/localized_component_extension.h"
#include "server/tutorial/battle_tutorial_manager.h"
#include "ui/animated/animated_showing.h"

namespace App::Client::Battle::Views
{

using namespace Mechanic::Battle::Tutorial;
using Lib::Localization::LocalizationManager;

void TutorialBanner::Show(const ShowBannerStage& stage)
{
    Close();
    _stage = &stage;
    Node().FindComponent<AnimatedShowing>()->AnimateIsShown(true);

    if (Text)
        Lib::Localization::SetLocalizedKey(*Text, stage.TutorialMessageLocalizationId());
    if (Illustration)
        Illustration->SetSprite(stage.Sprite);
    _timer = StartFiber(*this, CloseAfter(stage.AutoCloseTimeSeconds));
}

Lib::Engine::Fiber TutorialBanner::CloseAfter(float seconds)
{
    co_await Lib::Engine::Seconds(seconds);
    Close();
}

void TutorialBanner::Close()
{
    if (!_timer)
        return;

    std::exchange(_timer, {}).Stop();
    Node().FindComponent<AnimatedShowing>()->AnimateIsShown(false);

    // Last, since the next stage may show this banner again inside the call.
    if (BattleTutorialManager::InstanceExists())
        BattleTutorialManager::Instance().FinishStage(_stage);
}

void TutorialBanner::Describe(TypeBuilder<TutorialBanner>& type)
{
    type.Define<ATutorialBanner>({FIELD(Illustration), FIELD(Text)});
    type.Needs<AnimatedShowing>();
    type.Operations({OPERATION(Close)});
}

void TutorialText::OnCreated()
{
    _animatedShowing->OnTransitionCompleted.Add({this, &TutorialText::OnTransitionCompleted});
    _animatedShowing->SetIsShown(false);
}

// a process without a screen chooses no language
static std::string Translated(std::string_view key)
{
    auto& languages = LocalizationManager::Instance();
    return languages.IsReady() ? languages.LocalizeKey(key, "", true) : std::string(key);
}

void TutorialText::SetText(std::string_view localizationKey)
{
    if (Translated(localizationKey) == _text->Caption())
        return;

    if (!_animatedShowing->Node().IsActive())
        return ShowText(localizationKey);
    _nextKey = localizationKey;
    _animatedShowing->AnimateIsShown(false);
}

void TutorialText::OnTransitionCompleted(bool isShown)
{
    if (!isShown)
        TakeNextPlace();
    if (const auto key = std::exchange(_nextKey, std::nullopt))
        ShowText(*key);
}

void TutorialText::ShowText(std::string_view localizationKey)
{
    _text->SetCaption(Translated(localizationKey));
    Lib::Localization::SetLocalizedKey(*_text, std::string(localizationKey)); // for another language
    Show();
}

void TutorialText::Show() { _animatedShowing->AnimateIsShown(true); }

void TutorialText::Hide()
{
    _nextKey.reset();
    _animatedShowing->AnimateIsShown(false);
}

bool TutorialText::IsShown() const { return _animatedShowing->IsShown(); }

void TutorialText::ShiftPosition(int offsetX, int offsetY)
{
    _nextShift += Vector2(offsetX, offsetY);
    if (!_animatedShowing->Node().IsActive())
        TakeNextPlace();
}

// What is animated is a child, so it takes the new place for its own.
void TutorialText::TakeNextPlace()
{
    auto& rect = RectOf(*this);
    rect.SetAnchoredPosition(rect.AnchoredPosition() + std::exchange(_nextShift, {}));
}

void TutorialText::SetHorizontalLayout(HorizontalLayout layout)
{
    if (std::exchange(_horizontalLayout, layout) == layout)
        return;

    auto& rect = RectOf(*this);
    const auto min = rect.AnchorMin(), max = rect.AnchorMax();
    rect.SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
    rect.SetPivot({1 - rect.Pivot().x, rect.Pivot().y});
    rect.SetAnchoredPosition(rect.AnchoredPosition() * Vector2(-1, 1));
}

void TutorialText::Describe(TypeBuilder<TutorialText>& type)
{
    type.Define<ATutorialText>({
        FIELD(_text, .Json = "text", .Required = true),
        FIELD(_animatedShowing, .Json = "animatedShowing", .Required = true),
    });
}

}
