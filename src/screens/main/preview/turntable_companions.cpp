#include "screens/main/preview/turntable_companions.h"

#include "client/presentation/equipment/mannequin.h"
#include "engine/animation/skinned_mesh_renderer.h"
#include "engine/input/input.h"
#include "engine/loop/waits.h"
#include "engine/physics2d/scene_collider3d.h"
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "engine/ui/graphics/raw_image.h"
#include "engine_support/scene/layer_holder.h"
#include "screens/main/preview/animator_fx_emitter.h"
#include "ui/elements/ui_rect_swipe_detector.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

float TurntableStand::Remoteness(const Transform& turntable) const
{
    return std::abs(std::remainder(turntable.Euler().y - FrontAngle, 360.0f)) / 180;
}

// -- greetings

namespace
{

struct Manners
{
    Animations::Meta Idle, Greeting;
};

Manners MannersOf(StartClassType startClass)
{
    using enum Animations::Meta;
    if (startClass == StartClassType::Range)
        return {AgiIdle, AgiGreetings};
    return startClass == StartClassType::Mage ? Manners{IntIdle, IntGreetings} : Manners{DurIdle, DurGreetings};
}

}

StartClassesAnimationController::StartClassesAnimationController(SceneBehaviour& view,
                                                                 Mathematics::ClockwiseOnlyRotator& rotator,
                                                                 const GenderReactiveProperty& gender,
                                                                 const StartClassReactiveProperty& startClass,
                                                                 const StartClassesCharactersController& characters)
    : _view(view),
      _rotator(rotator),
      _gender(gender),
      _startClass(startClass),
      _characters(characters)
{
    for (auto each : BOTH_GENDERS)
        _emitters.push_back(_characters.Character(each)->Node().AddComponent<AnimatorFxEmitter>());
    _rotator.RotationFinished.Add({this, &StartClassesAnimationController::PlayGreetings});
}

StartClassesAnimationController::~StartClassesAnimationController() { _view.StopFibers(); }

void StartClassesAnimationController::PlayGreetings()
{
    if (!_rotator.IsRotationFinished())
        return;
    Interrupt();
    StartFiber(_view, Greet());
}

void StartClassesAnimationController::PlayIdle()
{
    if (_rotator.IsRotationFinished())
        return;
    Interrupt();
    for (auto gender : BOTH_GENDERS)
        SetAction(gender, MannersOf(_startClass).Idle);
    StartFiber(_view, ResetActions());
}

void StartClassesAnimationController::Interrupt()
{
    _view.StopFibers();
    for (auto& emitter : _emitters)
        emitter->ClearAllFXes();
}

Fiber StartClassesAnimationController::Greet()
{
    // Each piece that is put on, one in a frame, resets the animator and would swallow the pulse.
    constexpr int pieces = 3;
    do
        co_await NextFrame();
    while (_characters.MannequinLoadingState() != ContentLoadingState::None);
    co_await Frames(pieces);

    const auto manners = MannersOf(_startClass);
    SetAction(_gender, manners.Greeting);
    SetAction(OtherGender(_gender), manners.Idle);
    co_await ResetActions();
}

Fiber StartClassesAnimationController::ResetActions()
{
    co_await NextFrame();
    for (auto gender : BOTH_GENDERS)
        SetAction(gender, Animations::Meta::None);
}

void StartClassesAnimationController::SetAction(PlayerType gender, Animations::Meta action) const
{
    static const auto parameter = AnimatorHash("Action");
    if (auto& character = _characters.Character(gender))
        character->Animator().SetInteger(parameter, static_cast<int>(action));
}

// -- grey

StartClassesMaterialController::StartClassesMaterialController(const Transform& turntable,
                                                               StartClassesCharactersController& characters,
                                                               TurntableStands stands, Ref<Shader> greyscaleShader)
    : _turntable(turntable),
      _characters(characters),
      _stands(std::move(stands)),
      _greyscaleShader(greyscaleShader)
{
    characters.BeforeMannequinsEquipmentChange.Add({this, &StartClassesMaterialController::GreyWhatIsWorn});
    characters.AfterMannequinsEquipmentAttachment.Add({this, &StartClassesMaterialController::OnAttachment});
}

// All of it each time: a piece may stay on through a change of class, and a collar comes and goes with the head.
void StartClassesMaterialController::GreyWhatIsWorn()
{
    RestoreShaders();
    for (auto& stand : _stands)
    {
        _renderers.clear();
        _characters.Character(stand.Gender)->Node().FindComponentsBelow(_renderers, true);
        for (auto* renderer : _renderers)
            for (auto& material : renderer->OwnMaterials())
            {
                _materials.push_back({material, material->GetShader(), &stand});
                material->SetShader(_greyscaleShader);
            }
    }
    Update();
}

void StartClassesMaterialController::RestoreShaders()
{
    for (auto& greyed : _materials)
        if (greyed.Material)
            greyed.Material->SetShader(greyed.ShaderBefore);
    _materials.clear();
}

void StartClassesMaterialController::Update()
{
    static const auto contrast = ShaderPropertyId("_Contrast");
    for (auto& greyed : _materials)
        if (greyed.Material)
            greyed.Material->SetFloat(contrast, greyed.Stand->Remoteness(_turntable));
}

// -- taps

void StartClassesClickHandler::UpdatePlayerColliders()
{
    for (auto& stand : _stands)
        stand.Place->Node().FindComponent<SceneCollider3D>()->Radius =
            std::lerp(_minRadius, _maxRadius, stand.Remoteness(_turntable));
}

void StartClassesClickHandler::UpdateClicksOnPlayers()
{
    if (Input::WentDown(MouseButton::Left))
        _pressedAt = Input::MousePosition();
    if (Input::WentUp(MouseButton::Left))
        Release(Input::MousePosition());
    for (auto& touch : Input::Touches())
    {
        if (touch.Phase == TouchPhase::Began)
            _pressedAt = touch.Position;
        if (touch.Phase == TouchPhase::Ended)
            Release(touch.Position);
    }
}

void StartClassesClickHandler::Release(const Vector2& pixel)
{
    const auto start = std::exchange(_pressedAt, std::nullopt);
    if (!start)
        return;
    const auto way = glm::abs(pixel - *start);
    if (std::max(way.x, way.y) < UI::Elements::UiRectSwipeDetector::LEAST_DISTANCE * Canvas::PixelsPerUnit())
        CheckClick(*start);
}

void StartClassesClickHandler::CheckClick(const Vector2& pixel)
{
    if (TopmostHit(pixel).Get() != _image.Get())
        return;

    // the camera's pixels are those of the image
    auto& rect = RectOf(*_image);
    const auto area = rect.LocalRect();
    const auto share = (rect.PointInRect(pixel) - Vector2(area.X, area.Y)) / Vector2(area.Width, area.Height);
    const auto ray = _camera.ScreenPointToRay(share * Vector2(_camera.PixelWidth(), _camera.PixelHeight()));

    const std::uint32_t figures = LayerHolder::CLIENT_PLAYERS_LAYER_MASK;
    const auto hit = PickCapsule(ray.Origin, ray.Direction, static_cast<std::int32_t>(figures));
    for (auto& stand : _stands)
        if (hit.Get() == &stand.Place->Node())
            _gender.SetValue(stand.Gender);
}

}
