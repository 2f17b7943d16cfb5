#include "screens/main/registration/start_classes_panels.h"

#include "config/abilities/card_config.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/transform.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/four_color_gradient.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;

void StartClassesTapPanel::TapButton::Enable(bool isOn) const
{
    _selected->SetActive(isOn);
    _deselected->SetActive(!isOn);
}

void StartClassesTapPanel::Initialize(StartClassReactiveProperty& chosen, Unsubscriber& until) const
{
    for (auto startClass : {StartClassType::Melee, StartClassType::Range, StartClassType::Mage})
    {
        auto& tab = _classesButtons.At(startClass);
        if (auto* playerClass = CurrentConfig().StartClassesConfig->GetClass(startClass).DefaultPlayerClass())
            WriteKey(tab._nameText, playerClass->NameKey());
        SubscribeAndFireWith(chosen, [&tab, startClass](auto now) { tab.Enable(now == startClass); }, until);
        AddListenerWith(tab._button->OnClick(), [&chosen, startClass] { chosen.SetValue(startClass); }, until);
    }
}

void StartClassesInfoPanel::SetCurrentClass(StartClassType startClass, const Configs::PlayerClassConfig* playerClass,
                                            const std::string& descriptionKey) const
{
    WriteKey(_description, descriptionKey);
    if (playerClass)
        WriteKey(_name, playerClass->NameKey());
    for (auto& [owner, icon] : _classesIcons)
        icon->SetActive(owner == startClass);
}

void StartClassesSkillPanel::Initialize(Unsubscriber& until)
{
    AddListenerWith(_nextSkill->OnClick(), [this] { SelectNextSkill(); }, until);
    AddListenerWith(_previousSkill->OnClick(), [this] { SelectPreviousSkill(); }, until);
    for (std::size_t index = 0; index < _skills.size(); ++index)
        AddListenerWith(_skills[index]._button->OnClick(), [this, index] { SelectSkill(index); }, until);
}

void StartClassesSkillPanel::SetSkills(const Configs::PlayerClassConfig& playerClass)
{
    _cards.clear();
    for (auto& skill : _skills)
    {
        _cards.push_back(&*playerClass.Skills.at(_cards.size()));
        skill._icon->SetSprite(_cards.back()->Sprite());
    }
    SelectSkill(_currentlySelectedSkill);
}

void StartClassesSkillPanel::SelectSkill(std::size_t index)
{
    _currentlySelectedSkill = index;
    for (std::size_t other = 0; auto& skill : _skills)
        skill._button->Node().GetTransform().SetLocalScale(
            Vector3(other++ == index ? _selectedScale : _deselectedScale));
    WriteKey(_name, _cards.at(index)->NameKey());
    WriteKey(_description, _cards.at(index)->DescriptionKey());
}

Button& StartClassesGenderPanel::ButtonOf(PlayerType gender) const
{
    return gender == PlayerType::PlayerMale ? *_maleButton : *_femaleButton;
}

void StartClassesGenderPanel::Initialize(GenderReactiveProperty& chosen, Unsubscriber& until) const
{
    SubscribeAndFireWith(chosen, [this](auto gender) { OnGenderChanged(gender); }, until);
    for (auto gender : BOTH_GENDERS)
        AddListenerWith(ButtonOf(gender).OnClick(), [&chosen, gender] { chosen.SetValue(gender); }, until);
}

void StartClassesGenderPanel::OnGenderChanged(PlayerType gender) const
{
    for (auto own : BOTH_GENDERS)
    {
        const bool isPassedOver = gender == OtherGender(own);
        auto& button = ButtonOf(own).Node();
        button.GetTransform().SetLocalScale(isPassedOver ? _genderButtonPressedScale : Vector3(1));
        button.FindComponent<CanvasGroup>()->SetAlpha(isPassedOver ? _deselectedAlpha : 1);
    }
}

void StartClassesGenderPanel::OnClassChanged(StartClassType startClass) const
{
    auto& [top, bottom] = _buttonColors.At(startClass);
    for (auto gender : BOTH_GENDERS)
        ButtonOf(gender).Node().FindComponentBelow<FourColorGradient>(true)->SetColors({top, top, bottom, bottom});
}

void StartClassesTapPanel::TapButton::Describe(TypeBuilder<TapButton>& type)
{
    type.Define({FIELD(_button, .Required = true), FIELD(_selected, .Required = true),
                 FIELD(_deselected, .Required = true), FIELD(_nameText)});
}

void StartClassesTapPanel::Describe(TypeBuilder<StartClassesTapPanel>& type) { type.Define({FIELD(_classesButtons)}); }

void StartClassesInfoPanel::Describe(TypeBuilder<StartClassesInfoPanel>& type)
{
    type.Define({FIELD(_name), FIELD(_description), FIELD(_classesIcons)});
}

void StartClassesSkillPanel::SkillButton::Describe(TypeBuilder<SkillButton>& type)
{
    type.Define({FIELD(_button, .Required = true), FIELD(_icon, .Required = true)});
}

void StartClassesSkillPanel::Describe(TypeBuilder<StartClassesSkillPanel>& type)
{
    type.Define({
        FIELD(_name),
        FIELD(_description),
        FIELD(_skills),
        FIELD(_nextSkill, .Required = true),
        FIELD(_previousSkill, .Required = true),
        FIELD(_selectedScale),
        FIELD(_deselectedScale),
    });
}

void StartClassesGenderPanel::ButtonColor::Describe(TypeBuilder<ButtonColor>& type)
{
    type.Define({FIELD(Top), FIELD(Bottom)});
}

void StartClassesGenderPanel::Describe(TypeBuilder<StartClassesGenderPanel>& type)
{
    type.Define({
        FIELD(_maleButton, .Required = true),
        FIELD(_femaleButton, .Required = true),
        FIELD(_genderButtonPressedScale),
        FIELD(_deselectedAlpha),
        FIELD(_buttonColors),
    });
}

}
