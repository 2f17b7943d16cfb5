/*
 * Moves short texts along a random path, scales and fades them by the curves of a config, and
 * gives them back to the pool when their time is up. Each Init sets the look of its text and ends
 * in BaseInit, which fixes the path and the start time; OnLateUpdate does the rest frame by frame.
 * The path is kept in screen coordinates or on the battle's plane, and _followScreen tells which,
 * so both methods must read it alike.
 */
#include "client/battle/hud/widgets/floating_text_views.h"

#include "battle/foundation/events/health_changed_event.h"
#include "config/battle_rules/floating_text_colors_config.h"
#include "config/battle_rules/floating_text_config.h"
#include "config/battle_rules/floating_text_config_bundle.h"
#include "core/math/math_extension.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/render/camera.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"
#include "engine_support/pooling/object_pool.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;
using Mathematics::MathExtension;
using Mechanic::Battle::Events::Payload::HealthChangedEvent;

// above the ground: about a fighter's head
static constexpr float TextHeight = 2;

// A normal distribution has no bounds, so the offset is cut: a deviation of 0.5 and a maximum of 2
// sigma keep the start within 1 of MainPosition. A negative offset only turns the point to the
// opposite side of the circle.
static Vector2 RandomStart(const Configs::FloatingTextConfig& config)
{
    const float limit = config.RandomPositionDev * config.MaxPositionSigma;
    const float offset = std::min(std::max(MathExtension::RandomNormal(0, config.RandomPositionDev), -limit), limit);
    return config.MainPosition + MathExtension::RandomOnUnitCircle() * offset;
}

// Only the angle is random. The length of MainDirection stays, and it is how far the text travels.
static Vector2 RandomWay(const Configs::FloatingTextConfig& config)
{
    return MathExtension::Rotate(config.MainDirection, MathExtension::RandomNormal(0, config.RandomDirectionDev));
}

void SimpleFloatingTextView::BaseInit(Ref<CameraProxy> camera, Vector2 position,
                                      const Configs::FloatingTextConfig& config, bool followScreen)
{
    // Unseen until OnLateUpdate has placed it, since a view from the pool may still stand where
    // its last text ended.
    _bodyCanvasGroup->SetAlpha(0);
    _camera = camera;
    // Only the address is kept, so the config must outlive the text.
    _floatingTextConfig = &config;
    _followScreen = followScreen;
    _startTime = Clock::Now();

    auto origin = position;
    float metre = 1;
    if (followScreen)
    {
        const auto onScreen = GetScreenPosition(position);
        origin = Vector2(onScreen);
        // How long one unit of the plane is on the screen at this spot. If it covers 50 there, a
        // config offset of 0.5 becomes 25, so one config serves both kinds of path. Without a
        // camera both points are zero, and so is the length of the path.
        metre = glm::distance(onScreen, GetScreenPosition(position + Vector2(1, 0)));
    }
    _startPosition = origin + metre * RandomStart(config);
    _targetPosition = _startPosition + metre * RandomWay(config);
}

// The plane's second coordinate is the world's z; the height is the same for all texts.
Vector3 SimpleFloatingTextView::GetScreenPosition(Vector2 point) const
{
    return _camera ? _camera->Camera->WorldToScreenPoint({point.x, TextHeight, point.y}) : Vector3(0);
}

// Late, since the camera must have moved: else the text swims over its spot.
void SimpleFloatingTextView::OnLateUpdate()
{
    if (!_floatingTextConfig)
        return;

    const auto& config = *_floatingTextConfig;
    // The share of the duration that has passed, from 0 to 1. The times are subtracted as doubles
    // and narrowed afterwards, so a clock that has run for long does not make the motion coarse.
    const float age = static_cast<float>(Clock::Now() - _startTime) / config.Duration;
    if (age > 1)
        return Pooling::ObjectPool::ReturnOrDestroy(Node());

    const float way = config.DistanceOverTime.Evaluate(age);
    // At 0 the text is at its start, at 1 at its target: a quarter of the way from (0, 0) to (0,
    // 40) is (0, 10).
    const auto point = _targetPosition * way + _startPosition * (1 - way);
    // A point on the plane is projected anew each frame, which holds the text over its spot while
    // the camera moves. A path on the screen is used as it is.
    _body->SetPosition(Vector3(_followScreen ? point : Vector2(GetScreenPosition(point)), 0));
    _body->SetLocalScale(Vector3(config.ScaleOverTime.Evaluate(age)));
    _bodyCanvasGroup->SetAlpha(config.AlphaOverTime.Evaluate(age));
}

void SimpleFloatingTextView::Describe(TypeBuilder<SimpleFloatingTextView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_body, .Required = true), FIELD(_bodyCanvasGroup, .Required = true)});
}

// The order of the tests matters: a zero change that is no heal is immune whoever was hit, and
// whoever is neither enemy nor self counts as a friend. A heal of zero keeps its heal colour.
static const Color& ColorOf(const HealthChangedEvent& event, const Configs::FloatingTextColorsConfig& colors)
{
    // armour has taken the whole hit
    if (event.HealthDelta == 0 && !event.IsHeal())
        return colors.ImmuneColor;

    if (event.IsEnemy())
        return event.IsHeal() ? colors.EnemyPositiveColor : colors.EnemyNegativeColor;
    if (event.IsSelf())
        return event.IsHeal() ? colors.PlayerPositiveColor : colors.PlayerNegativeColor;
    return event.IsHeal() ? colors.FriendPositiveColor : colors.FriendNegativeColor;
}

static const Configs::FloatingTextConfig& MotionOf(const HealthChangedEvent& event,
                                                   const Configs::FloatingTextConfigBundle& bundle)
{
    // Tested first, so a critical hit that is also IsDps moves as a critical one.
    if (event.IsCrit())
        return *bundle.CriticalFloatingTextConfig;
    return event.IsDps() ? *bundle.DpsFloatingTextConfig : *bundle.InstantDamageFloatingTextConfig;
}

// Room for numbers and their digits is made now, while a pool fills, not in the middle of a fight.
void HpFloatingTextView::OnCreated()
{
    // Together the two captions hold the minus and all ten digits. The mesh is asked for after
    // each, since the second caption replaces the first.
    for (auto* number : {"-01234", "-56789"})
    {
        _text->SetCaption(number);
        _text->CurrentMesh();
    }
}

void HpFloatingTextView::Init(Ref<CameraProxy> camera, Vector2 position, const HealthChangedEvent& event,
                              const Configs::FloatingTextColorsConfig& colors,
                              const Configs::FloatingTextConfigBundle& bundle)
{
    _text->SetColor(ColorOf(event, colors));
    _text->SetCaption(std::to_string(event.HealthDelta));
    // The player's own numbers follow the screen; those of others stay over the spot of the event.
    BaseInit(camera, position, MotionOf(event, bundle), event.IsSelf());
}

void HpFloatingTextView::Describe(TypeBuilder<HpFloatingTextView>& type)
{
    type.Define<SimpleFloatingTextView>({FIELD(_text, .Required = true)});
}

void StatusFloatingTextView::Init(Ref<CameraProxy> camera, Vector2 position, const std::string& key,
                                  const Configs::FloatingTextConfig& config, const Color& color, bool followScreen)
{
    // Takes a localization key, not finished text.
    Lib::Localization::SetLocalizedKey(*_text, key);
    _text->SetColor(color);
    BaseInit(camera, position, config, followScreen);
}

void StatusFloatingTextView::Describe(TypeBuilder<StatusFloatingTextView>& type)
{
    type.Define<SimpleFloatingTextView>({FIELD(_text, .Required = true)});
}

void AWordFloatingTextView::Init(Ref<CameraProxy> camera, Vector2 position, const Configs::FloatingTextConfig& config,
                                 const Color& color)
{
    Text->SetColor(color);
    // There is no choice here: these words stay over their spot on the plane, even for the
    // player's own fighter.
    BaseInit(camera, position, config, false);
}

void AWordFloatingTextView::Describe(TypeBuilder<AWordFloatingTextView>& type)
{
    type.Define<SimpleFloatingTextView>({FIELD(Text, .Required = true)});
}

void MissFloatingTextView::Describe(TypeBuilder<MissFloatingTextView>& type) { type.Define<AWordFloatingTextView>({}); }

void ImmuneFloatingTextView::Describe(TypeBuilder<ImmuneFloatingTextView>& type)
{
    type.Define<AWordFloatingTextView>({});
}

}
