/*
 * Moves the health fill at once and lets a second fill follow a loss later. Set notes when the
 * damage bar may start to fall; OnUpdate then lowers it until it meets the main fill, where
 * SnapDamageBar ends the fall.
 */
#include "client/battle/hud/widgets/health_bar_view.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/render/material.h"
#include "engine/ui/graphics/image.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

// Defined here, where Material is a complete type, as the unique_ptr to it needs.
HealthBarView::HealthBarView() = default;
HealthBarView::~HealthBarView() = default;

void HealthBarView::Set(float current, float max)
{
    if (_bars)
        ShowSegments(max);

    const float before = _bar->FillAmount();
    BasicProgressBar::Set(current, max);
    const float fill = _bar->FillAmount();

    // Each further loss starts the delay again. After a drop from 0.8 to 0.5, a heal to 0.6 leaves
    // the damage bar at 0.8, while one to 0.9 snaps it up.
    if (IsOn() && fill < before)
        _damageBarFallsAt = Clock::Now() + double(_damageBarDelay);
    else if (!IsOn() || fill > _damageBar->FillAmount())
        SnapDamageBar();
}

void HealthBarView::ShowSegments(float max)
{
    static const int BAR_COUNT_HASH = ShaderPropertyId("_BarCount");

    // Copied once, so that the count does not change other images with the same material.
    if (!_material)
    {
        _material = _bars->GetMaterial()->Copy();
        _bars->SetMaterial(_material.get());
    }
    // A maximum of 1000 at 200 a bar gives 5.
    _material->SetFloat(BAR_COUNT_HASH, max / _healthPerBar);
}

void HealthBarView::SnapDamageBar()
{
    AbortDamageBarDelay();
    _damageBar->SetFillAmount(_bar->FillAmount());
}

void HealthBarView::OnUpdate()
{
    if (!_damageBarFallsAt || Clock::Now() < *_damageBarFallsAt)
        return;

    const float fill = _damageBar->FillAmount() - _damageBarSpeed * static_cast<float>(Clock::UnscaledDelta());
    if (fill > _bar->FillAmount())
        _damageBar->SetFillAmount(fill);
    else
        SnapDamageBar();
}

void HealthBarView::Describe(TypeBuilder<HealthBarView>& type)
{
    type.Define<BasicProgressBar>({
        FIELD(_damageBar, .Required = true),
        FIELD(_damageBarDelay),
        FIELD(_damageBarSpeed),
        FIELD(_healthPerBar),
        FIELD(_bars),
    });
}

}
