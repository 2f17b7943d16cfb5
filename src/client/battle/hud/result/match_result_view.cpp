#include "client/battle/hud/result/match_result_view.h"

#include "app/client/client_app.h"
#include "battle/actors/actor_config.h"
#include "client/presentation/actors/actor_animation_proxy.h"
#include "client/presentation/equipment/mannequin.h"
#include "config/ab/feature_switcher.h"
#include "config/abilities/card_config.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "config/meta/reward_config.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/render/light.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"
#include "ui/animated/animated_showing.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;
using namespace Equipment::Attachment;
using Lib::Localization::SetLocalizedKey;
using Lib::Localization::SetLocalizedText;
using Mechanic::Battle::Impl::Shared::Component::Inventory::EquippedInventoryItem;
using Statistics::Client::ScreenNames;

namespace
{

const Configs::RewardConfig& Staging() { return *Configs::GameConfigProvider::Instance().GetGameConfig().RewardConfig; }

// none for an empty id, and for one that only the server knows
template <class T>
T* Known(Resources::ResourceId<T> id)
{
    try
    {
        return id.Resource();
    }
    catch (const Error&)
    {
        return nullptr;
    }
}

template <class TModel>
void PutOn(Mannequin& mannequin, EquippedInventoryItem item, bool isMale)
{
    if (!Known(item.ItemConfig))
        return;
    if (!Known(item.Model))
        item.Model = {};
    if (!Known(item.Color))
        item.Color = {};

    if (auto* model = dynamic_cast<TModel*>(item.ModelOrDefault()))
        mannequin.EnqueueAttachmentRequest(
            model->GetAttachmentRequest(isMale, item.ColorOrDefault(), true, AnimatorRebindStrategy::DontSaveState));
}

void SwitchOffLights()
{
    std::vector<Light*> lights;
    FindAll(lights);
    for (auto* light : lights)
        light->SetEnabled(false);
}

}

void MatchEquipmentResultView::Init(const Configs::IConfigSpriteDescription* info, const Color& borderColor,
                                    ShowAction showAction)
{
    Info = info;
    _showAction = std::move(showAction);
    Node().SetActive(info != nullptr);
    if (!info)
        return;

    _border->SetColor(borderColor);
    _icon->SetSprite(info->Sprite());
    if (Grade)
        Grade->SetColor(info->Color());
}

void MatchEquipmentResultView::OnCreated() { _button->OnClick().Add({this, &MatchEquipmentResultView::OnClick}); }

void MatchEquipmentResultView::OnClick()
{
    if (Info)
        _showAction(*this);
}

void MatchEquipmentResultView::Describe(TypeBuilder<MatchEquipmentResultView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_icon, .Required = true),
        FIELD(_border, .Required = true),
        FIELD(_button, .Required = true),
        FIELD(Grade),
    });
}

ContentLoadingState MatchResultView::MannequinLoadingState() const
{
    return MannequinExtensions::GetAttachmentLoadingState(_mannequin.Get());
}

void MatchResultView::OnViewModelReady()
{
    AMatchEndView::OnViewModelReady();

    SetShown(false);
    _infoButtonLeft->OnClick().Add({this, &MatchResultView::ShowPreviousInfo});
    _infoButtonRight->OnClick().Add({this, &MatchResultView::ShowNextInfo});
    _infoButtonClose->OnClick().Add({this, &MatchResultView::CloseInfo});
    ViewModel().Stage.SubscribeAndFire({this, &MatchResultView::HandleViewStageChanged});
}

void MatchResultView::HandleViewStageChanged(const Stage& stage)
{
    if (stage == Stage::Results && ViewModel().Data)
        Show(*ViewModel().Data);
    else
        Hide();
}

void MatchResultView::Show(const FinishData& result)
{
    if (_isShown)
        return;

    // before the stage brings its own
    SwitchOffLights();
    for (auto& node : _covered)
        node->SetActive(false);
    SetShown(true);
    if (ClientApp::InstanceExists())
        ClientApp::Instance().GraphicsSettingsManager.ChangeGraphicsSettingsToMeta();

    const bool isWon = result.Outcome == FinishData::MatchResult::Won;
    _placeNumberText->SetCaption(_placeNumberText->Caption() + std::to_string(result.Place));
    _killedText->SetCaption(std::to_string(result.KillCount));
    _bgWin->SetActive(isWon);
    _bgLose->SetActive(!isWon);
    SetLocalizedKey(*_placeDescriptionText, isWon ? _wonDescriptionKey : _loseDescriptionKey);
    _placeDescriptionText->SetColor(isWon ? _wonDescriptionColor : _loseDescriptionColor);
    SetupStage(result, isWon);

    if (auto* statistics = Statistics::Client::ClientStatisticsInitializer::FindFacade())
        statistics->ScreenOpen(ScreenNames::Battle::MATCH_RESULTS);
}

void MatchResultView::Hide()
{
    if (!_isShown)
        return;
    CloseInfo();
    SetShown(false);
}

void MatchResultView::SetShown(bool isShown)
{
    _isShown = isShown;
    Background->SetActive(isShown);
    _3dScene->SetActive(isShown);
    _showing->AnimateIsShownVoid(isShown);
}

void MatchResultView::SetupStage(const FinishData& result, bool isWon)
{
    const auto& human = isWon ? result.Player : result.Killer;
    _body->SetActive(human.has_value());
    _head->SetActive(human && !isWon);

    _isAboutToCheer = isWon && human;
    std::string otherKiller;
    if (human)
        SetupBodyAndCharacter(*human);
    else if (result.Outcome == FinishData::MatchResult::KilledByDeathZone)
    {
        Staging().CreateDeathZone(*_mannequinPlace);
        otherKiller = "{{battle_notification.killer.death_zone}}";
    }
    else if (const auto* monster = Known(result.MobId))
    {
        Staging().CreateMonster(*_mannequinPlace, *monster);
        otherKiller = monster->GetActorNameKeyForRegExp();
    }
    _otherKiller->SetActive(!otherKiller.empty());
    SetLocalizedText(*_otherKillerText, otherKiller);
    MannequinExtensions::ThinOutlines(*_mannequinPlace);
}

void MatchResultView::SetupBodyAndCharacter(const FinishData::Human& human)
{
    _nameText->SetCaption(human.Name);
    SetupItems(human);
    _classView->Init(Known(human.PlayerClass));
    SetupCharacter(human);
}

void MatchResultView::SetupItems(const FinishData::Human& human)
{
    std::size_t next = 0;
    const auto add = [&](const Configs::IConfigSpriteDescription* info, const Color& border) {
        if (next < _items.size())
            _items[next++]->Init(info, border, {this, &MatchResultView::ShowInfo});
    };

    auto worn = human.EquippedItems;
    if (!Shared::ABTesting::FeatureSwitcher::AllowTwoWeaponSlots())
        worn.WeaponSecondary = {};
    for (const auto& item :
         {worn.Head, worn.Body, worn.Legs, worn.Ring, worn.Wings, worn.WeaponPrimary, worn.WeaponSecondary})
    {
        const auto* config = Known(item.ItemConfig);
        add(config, config ? config->Color() : Color::White());
    }

    if (human.Skills)
        for (const auto card : *human.Skills)
            add(Known(card), Color::White());
    while (next < _items.size())
        add(nullptr, Color::White());
}

void MatchResultView::SetupCharacter(const FinishData::Human& human)
{
    if (_mannequin)
        Destroy(_mannequin->Node());

    const bool isMale = human.PlayerType == decltype(human.PlayerType)::PlayerMale;
    _menAvatar->SetActive(isMale);
    _womenAvatar->SetActive(!isMale);
    _mannequin = Staging().CreatePlayer(*_mannequinPlace, isMale).FindComponentBelow<Mannequin>(true);

    const auto& worn = human.EquippedItems;
    PutOn<Configs::HeadItemModelConfig>(*_mannequin, worn.Head, isMale);
    PutOn<Configs::BodyItemModelConfig>(*_mannequin, worn.Body, isMale);
    PutOn<Configs::LegsItemModelConfig>(*_mannequin, worn.Legs, isMale);
    if (auto* wings = dynamic_cast<Configs::WingsItemConfig*>(Known(worn.Wings.ItemConfig)))
        _mannequin->EnqueueAttachmentRequest(WingsAttachmentRequest{wings->AttachmentRef});
    if (auto* weapon = dynamic_cast<Configs::WeaponConfig*>(Known(worn.ActiveWeapon().ItemConfig)))
        _mannequin->EnqueueAttachmentRequest(weapon->GetAttachmentRequest(true, isMale));
}

// The winner, once he is dressed: new clothes begin his clips anew.
void MatchResultView::OnUpdate()
{
    if (!_isAboutToCheer || MannequinLoadingState() != ContentLoadingState::None)
        return;
    _isAboutToCheer = false;
    _mannequin->Animator().SetBool(Mechanic::Battle::Impl::Client::ActorAnimationProxy::WINNER_HASH, true);
}

void MatchResultView::ShowInfo(MatchEquipmentResultView& view)
{
    _currentItem = &view;
    _infoShowing->AnimateIsShownVoid(true);
    SetLocalizedKey(*_infoDescription, view.Info->DescriptionKey());
    _infoImage->SetSprite(view.Info->Sprite());
}

void MatchResultView::StepInfo(int step)
{
    const auto count = std::ssize(_items);
    auto index = std::ranges::find(_items, _currentItem) - _items.begin();
    if (index == count && step > 0)
        index = -1;

    for (auto left = count; left > 0; --left)
    {
        index = (index + step + count) % count;
        if (_items[index]->Info)
            return ShowInfo(*_items[index]);
    }
}

void MatchResultView::CloseInfo()
{
    _currentItem = nullptr;
    _infoShowing->AnimateIsShownVoid(false);
}

void MatchResultView::Describe(TypeBuilder<MatchResultView>& type)
{
    type.Define<AMatchEndView>({
        FIELD(_showing, .Required = true),
        FIELD(Background, .Required = true),
        FIELD(_bgLose, .Required = true),
        FIELD(_bgWin, .Required = true),
        FIELD(_3dScene, .Required = true),
        FIELD(_mannequinPlace, .Required = true),
        FIELD(_body, .Required = true),
        FIELD(_head, .Required = true),
        FIELD(_otherKiller, .Required = true),
        FIELD(_otherKillerText, .Required = true),
        FIELD(_menAvatar, .Required = true),
        FIELD(_womenAvatar, .Required = true),
        FIELD(_placeNumberText, .Required = true),
        FIELD(_placeDescriptionText, .Required = true),
        FIELD(_nameText, .Required = true),
        FIELD(_killedText, .Required = true),
        FIELD(_classView, .Required = true),
        FIELD(_infoShowing, .Required = true),
        FIELD(_infoButtonLeft, .Required = true),
        FIELD(_infoButtonRight, .Required = true),
        FIELD(_infoButtonClose, .Required = true),
        FIELD(_infoImage, .Required = true),
        FIELD(_infoDescription, .Required = true),
        FIELD(_covered),
        FIELD(_items),
        FIELD(_loseDescriptionKey),
        FIELD(_wonDescriptionKey),
        FIELD(_loseDescriptionColor),
        FIELD(_wonDescriptionColor),
    });
}

}
