#pragma once

#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/names.h"
#include "screens/store/loot/meta_loot_open_model.h"
#include "ui/navigation/i_go_back_event_target.h"

namespace Lib::Engine
{
class Director;
}

namespace App::Client::Meta::Views
{
class LootCardView;
}

namespace App::Client::Meta::Views::MetaLootBox
{

// Opens boxes on the stage: each chest bursts open, then its loot comes card by card.
//
// - It begins with the first box, whenever that arrives, and ends after the last card, with "Open all" or with the back
//   key, which a chest that is opening ignores.
// - Boxes that arrive in the meantime take their turn.
class MetaLootOpenPresenter final : public SceneBehaviour, public UI::Navigation::IGoBackEventTarget
{
public:
    // The stage is on.
    void Init(const Lib::Engine::Stream<LootBox>& rewards);

    bool IsPlaying() const { return _model != nullptr; }

    void GoBack(UI::Navigation::GoBackEventData& eventData) override;

    static void Describe(TypeBuilder<MetaLootOpenPresenter>& type);

private:
    void OnCreated() override;
    void OnDisabled() override { Deinitialize(); }

    void ShowNext();
    void ShowNextChest();
    void PlayChestAnimation(const LootBox& lootBox);
    void OnBoxOpened();
    void RemoveChest();

    void ShowCard(const MetaLootOpenModel::MetaLoot& loot);
    void PlaceCard(float offset);
    Lib::Engine::Tween MoveCard(float offset);

    void OnVisibilityUpdated(bool isShown);
    void ShowUi(bool isShown);
    void SetButtonsInteractable(bool areInteractable);
    void UpdateCounter(int count);

    void FinishSequence();
    void Deinitialize();

    Ref<Image> _whiteFlash;
    float _flashTime = 0.3f;
    Ref<LootCardView> _cardView;
    float _cardShowDuration = 0.4f;
    float _cardMoveOffset = 1200;
    Ref<CanvasGroup> _mainGroup;
    Ref<Button> _openNextButton;
    Ref<Button> _openAllButton;
    Ref<SceneNode> _boxesLeftCounter;
    Ref<Image> _boxesLeftIcon; // of the next one
    Ref<TextLabel> _boxesLeftCounterText;
    AudioKey* _cardSound = nullptr;
    Ref<SceneNode> _defaultBlueprint; // of a chest without an opening of its own
    Ref<SceneNode> _animationRoot;

    std::unique_ptr<MetaLootOpenModel> _model; // none between two shows
    Lib::Engine::WeakSequencePtr _flashSequence;
    Lib::Engine::WeakTweenPtr<> _cardSequence;
    Lib::Engine::Vector2 _cardPlace{0, 0};
    bool _isCardHidden = true;
    bool _isFinishing = false;
    Ref<SceneNode> _chest;
    bool _isChestAnimationPlaying = false;
    Lib::Engine::Subscription _chestStopped;
    Unsubscriber _unsubscriber;
};

}
