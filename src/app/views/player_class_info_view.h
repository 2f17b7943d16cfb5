#pragma once

#include "config/forward.h"
#include "engine/scene/scene_behaviour.h"
#include "ui/views/i_initializable.h"

namespace Lib::Engine
{
class Image;
class TextLabel;
}

namespace App::Client::Meta::Views
{

// The portrait and the name of a class; of none, nothing. Either part may be left out.
class PlayerClassInfoView final
    : public Lib::Engine::SceneBehaviour,
      public Lib::Engine::UI::IInitializable<const Mechanic::Battle::Impl::Shared::Configs::PlayerClassConfig*>
{
public:
    void Init(const Mechanic::Battle::Impl::Shared::Configs::PlayerClassConfig* const& config) override;

    static void Describe(Lib::Engine::TypeBuilder<PlayerClassInfoView>& type);

private:
    Lib::Engine::Ref<Lib::Engine::Image> _squareIconImage;
    Lib::Engine::Ref<Lib::Engine::TextLabel> _nameText;
};

}
