#include "client/battle/hud/controls/timer_views.h"

#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

void InteractiveCastingProgressView::SetProgress(float progress)
{
    const float charged = std::isnan(progress) ? 0 : 1 - std::clamp(progress, 0.0f, 1.0f);
    const bool isFull = charged >= 0.999f;

    _fullyCharged->SetEnabled(isFull);
    _progress->SetEnabled(!isFull);
    if (!isFull)
        RectOf(*_progress).SetSize(RectAxis::Horizontal, charged * RectOf(*_fullyCharged).Size().x);
}

void InteractiveCastingProgressView::SetVisible(bool visible) { Node().SetActive(visible); }

void InteractiveCastingProgressView::Describe(TypeBuilder<InteractiveCastingProgressView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_progress, .Required = true), FIELD(_fullyCharged, .Required = true)});
}

void CastingTimerView::SetProgress(float progress)
{
    ProgressBar->SetFillAmount(InteractiveCasting ? 1 : progress);
    _interactiveCastingProgress->SetVisible(InteractiveCasting);
    if (InteractiveCasting)
        _interactiveCastingProgress->SetProgress(progress);
}

void CastingTimerView::SetIcon(Ref<Sprite> sprite)
{
    _castingSkillIcon->SetSprite(sprite ? sprite : _defaultCastingIcon);
    _overlayIconObject->SetActive(!sprite);
}

// The flag outlasts the creation, which a first showing may cause.
void CastingTimerView::SetVisible(bool visible) { Node().SetActive(_isVisible = visible); }

void CastingTimerView::Describe(TypeBuilder<CastingTimerView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(ProgressBar, .Required = true),
        FIELD(_castingSkillIcon, .Required = true),
        FIELD(_defaultCastingIcon, .Required = true),
        FIELD(_overlayIconObject, .Required = true),
        FIELD(_interactiveCastingProgress, .Required = true),
    });
}

void InteractiveCastingTimerView::Describe(TypeBuilder<InteractiveCastingTimerView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_castingTimerView, .Required = true)});
}

void AstralWorldAutoExitTimer::SetTimer(float seconds)
{
    _textMesh->SetCaption(std::to_string(TruncTo<int>(std::round(seconds))));
}

void AstralWorldAutoExitTimer::OnUpdate()
{
    _timerIcon->Turn({0, 0, 1}, _rotationSpeed * static_cast<float>(Clock::Delta()));
}

void AstralWorldAutoExitTimer::Describe(TypeBuilder<AstralWorldAutoExitTimer>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_textMesh, .Required = true),
        FIELD(_timerIcon, .Required = true),
        FIELD(_rotationSpeed),
    });
}

}
