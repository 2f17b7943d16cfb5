#pragma once

#include "app/scenes/scene_scope.h"
#include "screens/names.h"

namespace App::Client::Meta::States
{
struct CurrencyState;
}

namespace App::Client::Meta::Views
{

// Prints the player's amounts as they are. Each label may be missing.
class CurrencyView final : public SceneBehaviour, public Lib::Scene::ISceneView<States::CurrencyState>
{
public:
    void ApplyState(const std::shared_ptr<States::CurrencyState>& state) override;

    static void Describe(TypeBuilder<CurrencyView>& type);

private:
    void OnStarted() override;
    void OnDestroyed() override;

    Ref<TextLabel> _hardMoney;
    Ref<TextLabel> _softMoney;
    Ref<TextLabel> _lootPoints;
    Ref<TextLabel> _armorExperience;
};

}
