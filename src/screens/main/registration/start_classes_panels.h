#pragma once

#include "engine/base/color.h"
#include "engine/base/ordered_map.h"
#include "screens/main/preview/start_classes_characters_controller.h"

// The four panels of the class choice. What they listen to ends with the collector that they are given.
namespace App::Client::Meta::Views
{

template <class T>
using ByStartClass = Lib::Engine::Map<StartClassType, T>;

class StartClassesTapPanel
{
public:
    struct TapButton
    {
        Ref<Button> _button;
        Ref<SceneNode> _selected;
        Ref<SceneNode> _deselected;
        Ref<TextLabel> _nameText; // may be none

        void Enable(bool isOn) const;

        static void Describe(TypeBuilder<TapButton>& type);
    };

    // The tabs show the property and set it.
    void Initialize(StartClassReactiveProperty& chosen, Unsubscriber& until) const;

    static void Describe(TypeBuilder<StartClassesTapPanel>& type);

private:
    ByStartClass<TapButton> _classesButtons;
};

class StartClassesInfoPanel
{
public:
    void SetCurrentClass(StartClassType startClass, const Configs::PlayerClassConfig* playerClass,
                         const std::string& descriptionKey) const;

    static void Describe(TypeBuilder<StartClassesInfoPanel>& type);

private:
    Ref<TextLabel> _name;
    Ref<TextLabel> _description;
    ByStartClass<Ref<SceneNode>> _classesIcons;
};

// The skills as a row of buttons, and the words of the chosen one. Its place stays chosen when the class changes.
class StartClassesSkillPanel
{
public:
    struct SkillButton
    {
        Ref<Button> _button;
        Ref<Image> _icon;

        static void Describe(TypeBuilder<SkillButton>& type);
    };

    void Initialize(Unsubscriber& until);

    // It needs a skill for each button.
    void SetSkills(const Configs::PlayerClassConfig& playerClass);
    void SelectSkill(std::size_t index);
    void SelectNextSkill() { SelectSkill((_currentlySelectedSkill + 1) % _skills.size()); }
    void SelectPreviousSkill() { SelectSkill((_currentlySelectedSkill + _skills.size() - 1) % _skills.size()); }

    static void Describe(TypeBuilder<StartClassesSkillPanel>& type);

private:
    Ref<TextLabel> _name;
    Ref<TextLabel> _description;
    std::vector<SkillButton> _skills;
    Ref<Button> _nextSkill;
    Ref<Button> _previousSkill;
    float _selectedScale = 1.3f;
    float _deselectedScale = 1;

    std::vector<const Configs::CardConfig*> _cards;
    std::size_t _currentlySelectedSkill = 0;
};

// Two buttons in the colours of the class. That of the gender not chosen is small and pale.
class StartClassesGenderPanel
{
public:
    struct ButtonColor
    {
        Lib::Engine::Color Top;
        Lib::Engine::Color Bottom;

        static void Describe(TypeBuilder<ButtonColor>& type);
    };

    // The buttons show the property and set it.
    void Initialize(GenderReactiveProperty& chosen, Unsubscriber& until) const;
    void OnClassChanged(StartClassType startClass) const;
    void OnGenderChanged(PlayerType gender) const;

    static void Describe(TypeBuilder<StartClassesGenderPanel>& type);

private:
    Button& ButtonOf(PlayerType gender) const;

    Ref<Button> _maleButton; // each with a canvas group, and a gradient below it
    Ref<Button> _femaleButton;
    Lib::Engine::Vector3 _genderButtonPressedScale{0.75f, 0.75f, 1};
    float _deselectedAlpha = 0.5f;
    ByStartClass<ButtonColor> _buttonColors;
};

}
