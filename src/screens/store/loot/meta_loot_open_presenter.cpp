#include "screens/store/loot/meta_loot_open_presenter.h"

#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "config/game_config/game_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/crates_config.h"
#include "engine/animation/director.h"
#include "engine/animation/skinned_mesh_renderer.h"
#include "engine/describe/type_builder.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/copying.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/cards/loot_cards.h"
#include "screens/meta_access.h"
#include "screens/social/guide/tutorial_ui_target.h"
#include "screens/store/loot/loot_scene_preloader.h"
#include "screens/view_parts.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace App::Client::Meta::Views::MetaLootBox
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using Mechanic::Meta::Configs::CrateConfig;

void MetaLootOpenPresenter::OnCreated()
{
    _cardPlace = RectOf(*_cardView).AnchoredPosition();
    _openNextButton->OnClick().Add({this, &MetaLootOpenPresenter::ShowNext});
    _openAllButton->OnClick().Add({this, &MetaLootOpenPresenter::FinishSequence});
}

void MetaLootOpenPresenter::Init(const Stream<LootBox>& rewards)
{
    Deinitialize();
    _isFinishing = false;
    _model = std::make_unique<MetaLootOpenModel>(rewards);
    SubscribeWith(_model->IsUiShown, {this, &MetaLootOpenPresenter::OnVisibilityUpdated}, _unsubscriber);
    SubscribeAndFireWith(_model->ItemsLeft(), {this, &MetaLootOpenPresenter::UpdateCounter}, _unsubscriber);
    AddTo(UI::Navigation::GoBackEventTrigger::Instance().Register(UI::Navigation::UILayerEnum::Screen, *this),
          _unsubscriber);
    ShowPart(_openAllButton, true);
    ShowPart(_openNextButton, true);
    ShowUi(false);

    // last of all: a box that is there already begins within the call, and one without a chest shows its card
    _unsubscriber.Add(rewards.First().Subscribe([this] { ShowNext(); }));
}

// -- the course of things

void MetaLootOpenPresenter::ShowNext()
{
    if (_isFinishing)
        return;
    if (auto* drop = _model->TryDequeueItem())
        ShowCard(*drop);
    else if (_model->ItemsLeft().Value() != 0)
        ShowNextChest();
    else
        FinishSequence();
}

void MetaLootOpenPresenter::ShowNextChest()
{
    auto* box = _model->OpenNextBox();
    if (!box)
        return;
    if (box->SkipChestAnimation)
        return OnBoxOpened();
    SetButtonsInteractable(false);
    PlayChestAnimation(*box);
    _model->IsUiShown.SetValue(false);
}

void MetaLootOpenPresenter::OnBoxOpened()
{
    _model->IsUiShown.SetValue(true);
    ShowNext();
}

void MetaLootOpenPresenter::FinishSequence()
{
    if (std::exchange(_isFinishing, true))
        return;
    ShowPart(_openAllButton, false);
    ShowPart(_openNextButton, false);
    ShowPart(_boxesLeftCounter, false);
    _cardSequence.Kill();
    _cardSequence.SetTween(MoveCard(-_cardMoveOffset).OnComplete({this, &MetaLootOpenPresenter::Deinitialize}));
}

void MetaLootOpenPresenter::GoBack(UI::Navigation::GoBackEventData& eventData)
{
    eventData.StopPropogation();
    if (!_isChestAnimationPlaying)
        FinishSequence();
}

void MetaLootOpenPresenter::Deinitialize()
{
    _unsubscriber.UnsubscribeAll();
    _flashSequence.Kill();
    _cardSequence.Kill();
    RemoveChest();
    _model.reset();
}

// -- the chest

// none when the loot comes from elsewhere
static const CrateConfig* CrateOf(const LootBox& lootBox)
{
    return lootBox.MetaUid ? CurrentConfig().CratesConfig->GetConfigByMetaUid(*lootBox.MetaUid) : nullptr;
}

void MetaLootOpenPresenter::PlayChestAnimation(const LootBox& lootBox)
{
    RemoveChest();
    auto* crate = CrateOf(lootBox);
    const bool hasOwn = crate && crate->BoxOpenAnimation;
    auto& chest = Instantiate(hasOwn ? *crate->BoxOpenAnimation : *_defaultBlueprint, _animationRoot.Get());
    if (hasOwn && crate->BoxMaterial)
        chest.FindComponentBelow<SkinnedMeshRenderer>()->SetSharedMaterial(crate->BoxMaterial);
    if (hasOwn && crate->BoxLogoMaterial)
        chest.FindComponentBelow<MeshRenderer>()->SetSharedMaterial(crate->BoxLogoMaterial);

    _chest = &chest;
    chest.SetActive(true);
    const auto director = chest.FindComponentBelow<Director>();
    if (!director->IsPlaying())
        director->Play();
    if (crate && crate->BoxOpenAudioKey)
        crate->BoxOpenAudioKey->GetAudioData().Play();

    _isChestAnimationPlaying = true;
    _chestStopped = director->Stopped.Add([this](auto&) {
        _chestStopped.Dispose();
        _isChestAnimationPlaying = false;
        OnBoxOpened();
    });
}

// Its director stops with it, and nobody shall hear of that.
void MetaLootOpenPresenter::RemoveChest()
{
    _chestStopped.Dispose();
    _isChestAnimationPlaying = false;
    if (const auto chest = std::exchange(_chest, {}))
        Destroy(*chest);
}

// -- the cards

void MetaLootOpenPresenter::ShowCard(const MetaLootOpenModel::MetaLoot& loot)
{
    _cardSequence.Kill();
    const auto sequence = MakeSequence().SetTarget(this);
    if (!std::exchange(_isCardHidden, false))
        sequence.Append(MoveCard(-_cardMoveOffset));
    sequence
        .AppendCallback([this, loot] {
            _cardView->Init(loot);
            PlaceCard(_cardMoveOffset);
            if (_cardSound)
                _cardSound->GetAudioData().Play();
        })
        .Append(MoveCard(0))
        .OnComplete([this] {
            SetButtonsInteractable(true);
            if (const auto target = _openAllButton->Node().FindComponent<TutorialUITarget>())
                target->OnTargetReady();
        });
    SetButtonsInteractable(false);
    _cardSequence.SetTween(sequence);
}

void MetaLootOpenPresenter::PlaceCard(float offset)
{
    RectOf(*_cardView).SetAnchoredPosition(_cardPlace + Vector2(offset, 0));
}

Tween MetaLootOpenPresenter::MoveCard(float offset)
{
    return TweenTo(RectOf(*_cardView), &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                   _cardPlace + Vector2(offset, 0), _cardShowDuration);
}

// -- the interface over the stage

void MetaLootOpenPresenter::OnVisibilityUpdated(bool isShown)
{
    if (isShown)
        _isCardHidden = true;
    _flashSequence.Kill();
    auto fade = [this](float alpha) {
        return TweenTo(*_whiteFlash, &Image::GetColor, &Image::SetColor, Color{1, 1, 1, alpha}, _flashTime / 2);
    };
    _whiteFlash->SetTakesHits(true);
    _flashSequence.SetTween(MakeSequence()
                                .SetTarget(this)
                                .Append(fade(1))
                                .AppendCallback([this, isShown] {
                                    Node().FindComponent<LootSceneRoot>()->TakeView();
                                    ShowUi(isShown);
                                })
                                .Append(fade(0))
                                .OnComplete([this] { _whiteFlash->SetTakesHits(false); }));
}

void MetaLootOpenPresenter::ShowUi(bool isShown)
{
    if (isShown)
        RemoveChest();
    _mainGroup->SetAlpha(isShown ? 1.f : 0.f);
    _mainGroup->SetInteractable(isShown);
}

void MetaLootOpenPresenter::SetButtonsInteractable(bool areInteractable)
{
    _openNextButton->SetInteractable(areInteractable);
    _openAllButton->SetInteractable(areInteractable);
}

void MetaLootOpenPresenter::UpdateCounter(int count)
{
    ShowPart(_boxesLeftCounter, count != 0);
    WriteNumber(_boxesLeftCounterText, count);

    auto* next = _model->NextBox();
    if (auto* crate = next ? CrateOf(*next) : nullptr; crate && crate->LeagueChestIcon)
        _boxesLeftIcon->SetSprite(crate->LeagueChestIcon);
}

void MetaLootOpenPresenter::Describe(TypeBuilder<MetaLootOpenPresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_whiteFlash, .Required = true),
        FIELD(_flashTime),
        FIELD(_cardView, .Required = true),
        FIELD(_cardShowDuration),
        FIELD(_cardMoveOffset),
        FIELD(_mainGroup, .Required = true),
        FIELD(_openNextButton, .Required = true),
        FIELD(_openAllButton, .Required = true),
        FIELD(_boxesLeftCounter),
        FIELD(_boxesLeftIcon, .Required = true),
        FIELD(_boxesLeftCounterText),
        FIELD(_cardSound),
        FIELD(_defaultBlueprint, .Required = true),
        FIELD(_animationRoot, .Required = true),
    });
}

}
