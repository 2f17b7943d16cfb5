#pragma once

#include "engine/base/ordered_map.h"
#include "engine/ui/text_label.h"
#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/main/header/header_messages.h"
#include "screens/names.h"

namespace App::Client::Meta::Views::Header
{

enum class MetaMenuButtonState : std::int32_t
{
    Collapsed = 0,
    Expanded = 1,
    ExpandedMain = 2, // while no section is open
    Hidden = 3,
};
void Describe(Lib::Engine::EnumBuilder<MetaMenuButtonState>& values);

// How a menu button looks in one state.
struct MetaHeaderButtonSetting
{
    std::string Title; // a key; without one the label keeps its text
    Lib::Engine::Color BodyColor = Lib::Engine::Color::White();
    Lib::Engine::Color FontColor = Lib::Engine::Color::White();
    Lib::Engine::FontStyles FontStyles{};
    float Size = 0; // its width

    static void Describe(TypeBuilder<MetaHeaderButtonSetting>& type);
};

// A tab of the header. It grows and shows its title while its section is open.
class MetaMenuButton final : public SceneBehaviour
{
public:
    MetaHeaderState ButtonType() const { return _buttonType; }

    // A state without a setting changes nothing.
    void SetState(MetaMenuButtonState state) { SetState(state, _showAnimationTime); }
    void SetState(MetaMenuButtonState state, float animationTime);

    // unless an A/B flag on its node forbids it
    void Activate();

    static void Describe(TypeBuilder<MetaMenuButton>& type);

private:
    void Collapse(const MetaHeaderButtonSetting& setting, float seconds);
    void Expand(const MetaHeaderButtonSetting& setting, float seconds);
    void ShowHiddenTitle(const MetaHeaderButtonSetting& setting);
    Lib::Engine::Tween TweenWidth(float width, float seconds) const;

    MetaHeaderState _buttonType{};
    float _showAnimationTime = 0.2f;
    Lib::Engine::Map<MetaMenuButtonState, MetaHeaderButtonSetting> _stateSettings;
    Ref<TextLabel> _text;
    Ref<Image> _bgImage;

    Lib::Engine::WeakSequencePtr _animationSequence;
};

// Moves only the alpha of the graphic's colour.
Lib::Engine::Tween TweenAlpha(Lib::Engine::Graphic& graphic, float alpha, float seconds);

}
