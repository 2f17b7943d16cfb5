#include "screens/main/preview/start_classes_players_view.h"

#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/render/camera.h"
#include "engine/render/shader.h"
#include "engine/scene/transform.h"
#include "engine/ui/graphics/raw_image.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/scene/layer_holder.h"
#include "engine_support/scene/scene_node_extension.h"
#include "screens/main/preview/turntable_companions.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

struct StartClassesPlayersView::FullMode
{
    FullMode(StartClassesPlayersView& view, Ref<RawImage> image, const Configs::StartClassesConfig& kits,
             GenderReactiveProperty& gender, StartClassReactiveProperty& startClass, const TurntableStands& stands)
        : Kits(kits),
          Rotator(*view._rotator, view._rotationSpeed),
          Motions(view, Rotator, gender, startClass, *view._charactersController),
          Taps(*view._camera, image, stands, gender, *view._rotator, view._minColliderRadius, view._maxColliderRadius),
          Materials(*view._rotator, *view._charactersController, stands, view._greyscaleShader)
    {}

    const Configs::StartClassesConfig& Kits;
    Mathematics::ClockwiseOnlyRotator Rotator;
    StartClassesAnimationController Motions;
    StartClassesClickHandler Taps;
    StartClassesMaterialController Materials;
    Unsubscriber Subscriptions;
};

StartClassesPlayersView::StartClassesPlayersView() = default;
StartClassesPlayersView::~StartClassesPlayersView() = default;

void StartClassesPlayersView::OnCreated()
{
    _camera->SetEnabled(false);
    _camera->Mask = {LayerHolder::CLIENT_PLAYERS_LAYER_MASK};
    SetLayerRecursively(_rotator->Node(), LayerHolder::CLIENT_PLAYERS_LAYER);
}

void StartClassesPlayersView::Initialize(Ref<RawImage> image, const Configs::MannequinConfig& mannequins,
                                         const Configs::StartClassesConfig& kits, GenderReactiveProperty& gender,
                                         StartClassReactiveProperty& startClass)
{
    ClearPlayerModels();
    Initialize(image, mannequins, gender.Value());

    const TurntableStands stands{{{PlayerType::PlayerMale, _malePosition, _malePositionAngle},
                                  {PlayerType::PlayerFemale, _femalePosition, _femalePositionAngle}}};
    _fullMode = std::make_unique<FullMode>(*this, image, kits, gender, startClass, stands);

    using Self = StartClassesPlayersView;
    Lib::Basis::SubscribeWith(gender, {this, &Self::OnGenderChanged}, _fullMode->Subscriptions);
    Lib::Basis::SubscribeAndFireWith(startClass, {this, &Self::OnClassChanged}, _fullMode->Subscriptions);
}

void StartClassesPlayersView::Initialize(Ref<RawImage> image, const Configs::MannequinConfig& mannequins,
                                         PlayerType gender)
{
    image->SetColor(Color::White());
    _uiRenderTexture.emplace(image);
    _rotator->SetEuler({0, AngleOf(gender), 0});
    if (_charactersController)
        return;

    _charactersController = std::make_unique<StartClassesCharactersController>();
    _charactersController->CreateCharacter(PlayerType::PlayerFemale, *_femalePosition, mannequins);
    _charactersController->CreateCharacter(PlayerType::PlayerMale, *_malePosition, mannequins);
}

void StartClassesPlayersView::Initialize(Ref<RawImage> image, const Configs::MannequinConfig& mannequins,
                                         const ItemConfig& head, const ItemConfig& body, const ItemConfig& legs)
{
    Initialize(image, mannequins, PlayerType::PlayerMale);
    _charactersController->ChangeCharactersEquipment(head, body, legs);
}

void StartClassesPlayersView::Initialize(Ref<RawImage> image, const Configs::MannequinConfig& mannequins,
                                         PlayerType gender, const std::vector<MetaInventoryItem>& items)
{
    Initialize(image, mannequins, gender);
    _charactersController->ChangeCharacterEquipment(gender == PlayerType::PlayerMale, items);
}

float StartClassesPlayersView::AngleOf(PlayerType gender) const
{
    return gender == PlayerType::PlayerMale ? _malePositionAngle : _femalePositionAngle;
}

void StartClassesPlayersView::OnClassChanged(const StartClassType& startClass)
{
    _charactersController->ChangeCharactersClass(_fullMode->Kits.GetClass(startClass));
    _fullMode->Motions.PlayGreetings();
}

void StartClassesPlayersView::OnGenderChanged(const PlayerType& gender)
{
    _fullMode->Rotator.StartRotation(AngleOf(gender));
    _fullMode->Motions.PlayIdle();
}

void StartClassesPlayersView::OnUpdate()
{
    if (Ref<RenderTexture> texture; _uiRenderTexture && _uiRenderTexture->EnsureRT(texture))
    {
        _camera->SetTargetTexture(texture);
        EnableCamera();
    }
    if (_fullMode)
    {
        _fullMode->Materials.Update();
        _fullMode->Rotator.UpdateRotation();
        _fullMode->Taps.UpdatePlayerColliders();
        _fullMode->Taps.UpdateClicksOnPlayers();
    }
    FaceCamera(*_malePosition, _maleLookOffsetAngle);
    FaceCamera(*_femalePosition, _femaleLookOffsetAngle);
}

void StartClassesPlayersView::FaceCamera(Transform& stand, float offsetAngle) const
{
    const auto way = _camera->Node().GetTransform().Position() - stand.Position();
    stand.SetEuler({0, glm::degrees(std::atan2(way.x, way.z)) + offsetAngle, 0});
}

void StartClassesPlayersView::ClearPlayerModels()
{
    _fullMode.reset();
    for (auto& stand : {_femalePosition, _malePosition})
        Pooling::ObjectPool::ReturnOrDestroyChildren(stand->Node());
    _charactersController.reset();
}

void StartClassesPlayersView::DisableCamera()
{
    if (_camera)
        _camera->SetEnabled(false);
}

// without a texture it would draw on the screen
void StartClassesPlayersView::EnableCamera() { _camera->SetEnabled(static_cast<bool>(_camera->TargetTexture())); }

void StartClassesPlayersView::OnDisabled()
{
    DisableCamera();
    _fullMode.reset();
    _uiRenderTexture.reset();
}

ContentLoadingState StartClassesPlayersView::MannequinLoadingState() const
{
    return _charactersController ? _charactersController->MannequinLoadingState() : ContentLoadingState::None;
}

void StartClassesPlayersView::Describe(TypeBuilder<StartClassesPlayersView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_rotator, .Required = true),
        FIELD(_malePosition, .Required = true),
        FIELD(_femalePosition, .Required = true),
        FIELD(_camera, .Required = true),
        FIELD(_malePositionAngle),
        FIELD(_femalePositionAngle),
        FIELD(_maleLookOffsetAngle),
        FIELD(_femaleLookOffsetAngle),
        FIELD(_rotationSpeed),
        FIELD(_minColliderRadius),
        FIELD(_maxColliderRadius),
        FIELD(_greyscaleShader, .Required = true),
    });
}

}
