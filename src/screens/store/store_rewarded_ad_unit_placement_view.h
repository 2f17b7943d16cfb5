#pragma once

#include "config/meta/ad_configs.h"
#include "engine/scene/scene_behaviour.h"
#include "meta/names.h"
#include "ui/views/initializable_ref.h"

namespace Mechanic::Ads::Client
{

// The store's tile of one rewarded ad. A reward that is only money shows its amount in place of the title.
class StoreRewardedAdUnitPlacementView final
    : public Lib::Engine::SceneBehaviour,
      public Lib::Engine::UI::IInitializable<Meta::Configs::StoreAdPlacementData>
{
public:
    // also has its ad loaded
    void Init(const Meta::Configs::StoreAdPlacementData& placementData) override;

    // asks for the ad
    void Show();

    static void Describe(Lib::Engine::TypeBuilder<StoreRewardedAdUnitPlacementView>& type);

private:
    Lib::Engine::UI::SpriteInitializableRef _image;
    Lib::Engine::UI::ActionInitializableRef _button;
    Lib::Engine::UI::BoolInitializableRef _currencyTextSwitcher;
    Lib::Engine::UI::BoolInitializableRef _currencyBackgroundSwitcher;
    Lib::Engine::UI::IntInitializableRef _currencyAmountText;
    Lib::Engine::UI::StringInitializableRef _titleText;

    const Meta::Configs::AdPlacementConfig* _config = nullptr;
};

}
