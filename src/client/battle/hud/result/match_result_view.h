#pragma once

#include "app/views/player_class_info_view.h"
#include "client/battle/hud/result/a_match_end_view.h"
#include "client/presentation/equipment/i_menu_mannequin_owner.h"
#include "config/items/item_config.h"

namespace App::Client::Battle::Views
{

namespace Equipment::Attachment
{
class Mannequin;
}

// An item or a card of the fighter on the stage.
class MatchEquipmentResultView final : public SceneBehaviour
{
public:
    using ShowAction = Lib::Engine::Delegate<void(MatchEquipmentResultView&)>;

    const Configs::IConfigSpriteDescription* Info = nullptr;

    // Without an info it hides.
    void Init(const Configs::IConfigSpriteDescription* info, const Color& borderColor, ShowAction showAction);

    static void Describe(TypeBuilder<MatchEquipmentResultView>& type);

private:
    void OnCreated() override;
    void OnClick();

    Ref<Image> _icon;
    Ref<Image> _border;
    Ref<Button> _button;
    Ref<Image> Grade; // may be none

    ShowAction _showAction;
};

// Place and kills, and on a stage the winner himself, or whatever ended the player.
//
// It outlives the battle's world and camera, so it needs nothing but the result and the configs. What the result names
// and this client doesn't know is left out.
class MatchResultView final : public AMatchEndView, public Equipment::Attachment::IMenuMannequinOwner
{
public:
    Equipment::Attachment::ContentLoadingState MannequinLoadingState() const override;

    static void Describe(TypeBuilder<MatchResultView>& type);

private:
    using FinishData = Mechanic::Battle::Model::BattlePlayerFinishData;

    void OnViewModelReady() override;
    void DataReadyHandler() override {}
    void OnNextButtonClick() override { MatchResultViewModel::ShowRewards(); }
    void OnUpdate() override;

    void HandleViewStageChanged(const Stage& stage);
    void Show(const FinishData& result);
    void Hide();
    void SetShown(bool isShown);

    void SetupStage(const FinishData& result, bool isWon);
    void SetupBodyAndCharacter(const FinishData::Human& human);
    void SetupItems(const FinishData::Human& human);
    void SetupCharacter(const FinishData::Human& human);

    void ShowInfo(MatchEquipmentResultView& view);
    void ShowPreviousInfo() { StepInfo(-1); }
    void ShowNextInfo() { StepInfo(1); }
    void StepInfo(int step);
    void CloseInfo();

    Ref<AnimatedShowing> _showing;
    std::vector<Ref<SceneNode>> _covered; // the battle's canvases, which would lie over the stage
    Ref<SceneNode> Background, _bgLose, _bgWin;
    Ref<SceneNode> _3dScene, _mannequinPlace;
    Ref<SceneNode> _body;        // all about a fighter
    Ref<SceneNode> _head;        // says that he is the killer
    Ref<SceneNode> _otherKiller; // names the storm or the monster
    Ref<SceneNode> _menAvatar, _womenAvatar;
    Ref<TextLabel> _placeNumberText, _placeDescriptionText, _nameText, _killedText, _otherKillerText;
    std::string _loseDescriptionKey = "match_result.lose.desc";
    std::string _wonDescriptionKey = "match_result.win.desc";
    Color _loseDescriptionColor, _wonDescriptionColor;

    // head, body, legs, ring, wings, two weapons, then the cards
    std::vector<Ref<MatchEquipmentResultView>> _items;
    Ref<Meta::Views::PlayerClassInfoView> _classView;

    Ref<AnimatedShowing> _infoShowing;
    Ref<Button> _infoButtonLeft, _infoButtonRight, _infoButtonClose;
    Ref<Image> _infoImage;
    Ref<TextLabel> _infoDescription;

    Ref<MatchEquipmentResultView> _currentItem;
    Ref<Equipment::Attachment::Mannequin> _mannequin;
    bool _isShown = false;
    bool _isAboutToCheer = false;
};

}
