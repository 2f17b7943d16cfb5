#pragma once

#include "client/battle/hud/hud_names.h"
#include "ui/animated/progress_bars.h"

#include <memory>
#include <optional>

namespace Lib::Engine
{
class Material;
}

namespace App::Client::Battle::Views
{

// Health in segments. What a hit has taken stays for a moment on a second bar, which then falls.
class HealthBarView final : public Lib::Engine::UI::BasicProgressBar
{
public:
    HealthBarView();
    ~HealthBarView() override;

    void Set(float current, float max) override;
    // counts from the next Set on
    void SetHealthPerBar(float health) { _healthPerBar = health; }
    // The damage bar stays where it is.
    void AbortDamageBarDelay() { _damageBarFallsAt.reset(); }

    static void Describe(TypeBuilder<HealthBarView>& type);

private:
    void OnEnabled() override { SnapDamageBar(); }
    void OnUpdate() override;

    void ShowSegments(float max);
    void SnapDamageBar();

    Ref<Image> _damageBar;
    float _damageBarDelay = 1; // seconds
    float _damageBarSpeed = 1; // fill a second
    float _healthPerBar = 200;
    Ref<Image> _bars; // its material draws the marks between the segments

    std::optional<double> _damageBarFallsAt;
    std::unique_ptr<Lib::Engine::Material> _material;
};

}
