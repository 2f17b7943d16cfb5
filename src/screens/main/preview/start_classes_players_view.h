#pragma once

#include "screens/main/preview/start_classes_characters_controller.h"
#include "ui/effects/ui_render_texture.h"

namespace Lib::Engine
{
class Shader;
}

namespace App::Client::Meta::Views
{

// A man and a woman on a turntable, out of the main camera's sight, which a camera of their own draws into an image.
// Its user switches it on, initialises it and switches it off; a hidden one renders nothing.
class StartClassesPlayersView final : public SceneBehaviour, public IMenuMannequinOwner
{
public:
    using ItemConfig = StartClassesCharactersController::ItemConfig;

    StartClassesPlayersView();
    ~StartClassesPlayersView() override;

    // The class choice: new characters, who follow both properties until it goes off. They turn, greet and take taps.
    void Initialize(Ref<RawImage> image, const Configs::MannequinConfig& mannequins,
                    const Configs::StartClassesConfig& kits, GenderReactiveProperty& gender,
                    StartClassReactiveProperty& startClass);

    // These only stand there, and keep the characters of the call before: as they are, both in the same items, or one
    // alone in his own.
    void Initialize(Ref<RawImage> image, const Configs::MannequinConfig& mannequins, PlayerType gender);
    void Initialize(Ref<RawImage> image, const Configs::MannequinConfig& mannequins, const ItemConfig& head,
                    const ItemConfig& body, const ItemConfig& legs);
    void Initialize(Ref<RawImage> image, const Configs::MannequinConfig& mannequins, PlayerType gender,
                    const std::vector<MetaInventoryItem>& items);

    void ClearPlayerModels();

    // The image keeps its last picture meanwhile.
    void DisableCamera();
    void EnableCamera();

    ContentLoadingState MannequinLoadingState() const override;

    static void Describe(TypeBuilder<StartClassesPlayersView>& type);

private:
    struct FullMode;

    void OnCreated() override;
    void OnUpdate() override;
    void OnDisabled() override;

    float AngleOf(PlayerType gender) const;
    void OnGenderChanged(const PlayerType& gender);
    void OnClassChanged(const StartClassType& startClass);
    void FaceCamera(Transform& stand, float offsetAngle) const;

    Ref<Transform> _rotator;
    Ref<Transform> _malePosition; // each with a capsule
    Ref<Transform> _femalePosition;
    Ref<Camera> _camera;
    float _malePositionAngle = 260;
    float _femalePositionAngle = 80;
    float _maleLookOffsetAngle = 0;
    float _femaleLookOffsetAngle = 15;
    float _rotationSpeed = 180; // degrees per second
    float _minColliderRadius = 0.3f;
    float _maxColliderRadius = 0.7f;
    Ref<Lib::Engine::Shader> _greyscaleShader;

    std::optional<UI::UiRenderTexture> _uiRenderTexture;
    std::unique_ptr<StartClassesCharactersController> _charactersController;
    std::unique_ptr<FullMode> _fullMode;
};

}
