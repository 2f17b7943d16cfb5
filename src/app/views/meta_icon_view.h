#pragma once

#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{
class Button;
class Image;
class RectTransform;
}

namespace Mechanic::Battle::Impl::Shared::Configs
{
class CardConfig;
class IConfigSpriteDescription;
}

namespace App::Client::Meta::Views
{

// The icon of an item, on the colour of its grade, or of a skill.
class MetaIconView final : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::Ref<Lib::Engine::RectTransform> RectTransform;
    Lib::Engine::Ref<Lib::Engine::Button> Button; // none where it is only shown
    Lib::Engine::Ref<Lib::Engine::Image> Icon;

    // both may be none
    Lib::Engine::Ref<Lib::Engine::Image> Grade;
    Lib::Engine::Ref<Lib::Engine::SceneNode> Effect;

    void Init(const Mechanic::Battle::Impl::Shared::Configs::CardConfig& cardConfig);
    void Init(const Mechanic::Battle::Impl::Shared::Configs::IConfigSpriteDescription& spriteDescription);
    void ToggleEffect(bool value);

    static void Describe(Lib::Engine::TypeBuilder<MetaIconView>& type);
};

}
