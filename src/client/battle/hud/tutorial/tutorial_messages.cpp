/*
 * Shows tutorial stages as a timed banner and hints as a bubble. The banner holds one stage: Show
 * starts a fiber that waits and then calls Close, and a Close that comes sooner stops that fiber.
 * The bubble changes its text and place while it is out of sight. Until then a new key waits in
 * _nextKey and a shift in _nextShift, and OnTransitionCompleted takes both when the bubble has
 * gone, the place first.
 */
#include "client/battle/hud/tutorial/tutorial_messages.h"

#include "client/battle/hud/controls/key_tag.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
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
    // Must come before _stage changes: a banner that is still open finishes its earlier stage
    // here, through the old pointer.
    Close();
    // Kept as a pointer, not a copy, so the stage must live until the banner has closed.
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
    // The timer also marks the banner as open, so a second Close returns here and does not finish
    // the stage again.
    if (!_timer)
        return;

    // The handle is emptied before FinishStage runs. A Show from inside that call then finds the
    // banner closed, and the timer it starts is not wiped afterwards.
    std::exchange(_timer, {}).Stop();
    Node().FindComponent<AnimatedShowing>()->AnimateIsShown(false);

    // Last, since the next stage may show this banner again inside the call.
    if (BattleTutorialManager::InstanceExists())
        BattleTutorialManager::Instance().FinishStage(_stage);
}

void TutorialBanner::Describe(TypeBuilder<TutorialBanner>& type)
{
    type.Define<ATutorialBanner>({FIELD(Illustration), FIELD(Text)});
    // Show and Close use the found component without a check, so the node must have one.
    type.Needs<AnimatedShowing>();
    type.Operations({OPERATION(Close)});
}

void TutorialText::OnCreated()
{
    _animatedShowing->OnTransitionCompleted.Add({this, &TutorialText::OnTransitionCompleted});
    _animatedShowing->SetIsShown(false);
}

struct Words
{
    std::string Text;
    Lib::Localization::NamedParameters Values;
};

// A hint that speaks of fingers has another text for who plays with keys.
static Words WordsOf(std::string_view key)
{
    const auto withKeys = std::string(key) + ".keys";
    const auto* language = LocalizationManager::Instance().CurrentLanguageConfig();
    // For the key "move" this looks for "move.keys". On a touch device, with no language or
    // without such a translation, the plain key is used and gets no parameters.
    if (!Lib::Engine::Device::IsTouchDevice && language && language->FindTranslation(withKeys))
        return {LocalizationManager::WrapKey(withKeys), KeyNames()};
    return {LocalizationManager::WrapKey(key), {}};
}

// a process without a screen chooses no language
static std::string Translated(std::string_view key)
{
    auto& languages = LocalizationManager::Instance();
    if (!languages.IsReady())
        return std::string(key);
    const auto words = WordsOf(key);
    return languages.LocalizeTextWithParams(words.Text, true, words.Values);
}

void TutorialText::SetText(std::string_view localizationKey)
{
    // Compares translated texts, not keys, so another key with the same words starts no animation.
    if (Translated(localizationKey) == _text->Caption())
        return;

    // A hidden bubble has no hiding to wait for, so it shows the text at once. An open one hides
    // first, and a further key that comes meanwhile replaces the waiting one.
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
    auto words = WordsOf(localizationKey);
    Lib::Localization::SetLocalizedText(*_text, std::move(words.Text), std::move(words.Values)); // for another language
    Show();
}

void TutorialText::Show() { _animatedShowing->AnimateIsShown(true); }

void TutorialText::Hide()
{
    // A key left waiting would bring the bubble back as soon as this hiding ends.
    _nextKey.reset();
    _animatedShowing->AnimateIsShown(false);
}

bool TutorialText::IsShown() const { return _animatedShowing->IsShown(); }

void TutorialText::ShiftPosition(int offsetX, int offsetY)
{
    // Shifts add up: (10, 0) and then (0, 5) on an open bubble become one move by (10, 5) when it
    // has gone.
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
    // Mirroring twice would undo itself, so the layout that is already set changes nothing.
    if (std::exchange(_horizontalLayout, layout) == layout)
        return;

    auto& rect = RectOf(*this);
    const auto min = rect.AnchorMin(), max = rect.AnchorMax();
    // Anchors of 0.1 to 0.3 become 0.7 to 0.9. The old maximum gives the new minimum, which keeps
    // the two in order.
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
