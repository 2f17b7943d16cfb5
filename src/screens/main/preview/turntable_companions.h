#pragma once

#include "core/math/clockwise_only_rotator.h"
#include "screens/main/preview/start_classes_characters_controller.h"

namespace Lib::Engine
{
class Material;
class Shader;
class SkinnedMeshRenderer;
}

// What brings the turntable of the class choice to life. They end before what they are given.
namespace App::Client::Meta::Views
{

class AnimatorFxEmitter;

namespace Animations
{

// values of the animator's "Action"
enum class Meta : std::int16_t
{
    None = 0,
    IntIdle = 10,
    IntGreetings = 11,
    DurIdle = 20,
    DurGreetings = 21,
    AgiIdle = 30,
    AgiGreetings = 31,
};

}

// A character's place on the turntable.
struct TurntableStand
{
    PlayerType Gender;
    Ref<Transform> Place;
    float FrontAngle; // the turntable's yaw that brings him before the camera

    // from 0 in front to 1 half a turn away
    float Remoteness(const Transform& turntable) const;
};

using TurntableStands = std::array<TurntableStand, 2>;

// Who is in front greets, once the turntable stands still. "Action" is a pulse of one frame.
class StartClassesAnimationController final : public Lib::Engine::Receiver
{
public:
    StartClassesAnimationController(SceneBehaviour& view, Lib::Engine::Mathematics::ClockwiseOnlyRotator& rotator,
                                    const GenderReactiveProperty& gender, const StartClassReactiveProperty& startClass,
                                    const StartClassesCharactersController& characters);
    ~StartClassesAnimationController();

    void PlayGreetings(); // not during a turn
    void PlayIdle();      // only during one

private:
    Fiber Greet();
    Fiber ResetActions();
    void SetAction(PlayerType gender, Animations::Meta action) const;
    void Interrupt();

    SceneBehaviour& _view;
    Lib::Engine::Mathematics::ClockwiseOnlyRotator& _rotator;
    const GenderReactiveProperty& _gender;
    const StartClassReactiveProperty& _startClass;
    const StartClassesCharactersController& _characters;
    std::vector<Ref<AnimatorFxEmitter>> _emitters;
};

// The further a character is from the front, the greyer he is.
class StartClassesMaterialController final : public Lib::Engine::Receiver
{
public:
    StartClassesMaterialController(const Transform& turntable, StartClassesCharactersController& characters,
                                   TurntableStands stands, Ref<Lib::Engine::Shader> greyscaleShader);
    ~StartClassesMaterialController() { RestoreShaders(); }

    void Update();

private:
    struct Greyed
    {
        Ref<Lib::Engine::Material> Material;
        Ref<Lib::Engine::Shader> ShaderBefore;
        const TurntableStand* Stand;
    };

    void OnAttachment(Attachment::AAttachment&, bool) { GreyWhatIsWorn(); }
    void GreyWhatIsWorn();
    void RestoreShaders();

    const Transform& _turntable;
    const StartClassesCharactersController& _characters;
    const TurntableStands _stands;
    const Ref<Lib::Engine::Shader> _greyscaleShader;
    std::vector<Greyed> _materials;
    std::vector<Lib::Engine::SkinnedMeshRenderer*> _renderers; // kept for its room
};

// A tap on a character chooses his gender, unless something lies over the image there. The one at the back is the
// easier to hit. A press that becomes a swipe is no tap.
class StartClassesClickHandler
{
public:
    StartClassesClickHandler(const Camera& camera, Ref<RawImage> image, TurntableStands stands,
                             GenderReactiveProperty& gender, const Transform& turntable, float minRadius,
                             float maxRadius)
        : _camera(camera),
          _image(image),
          _stands(std::move(stands)),
          _gender(gender),
          _turntable(turntable),
          _minRadius(minRadius),
          _maxRadius(maxRadius)
    {}

    void UpdatePlayerColliders();
    void UpdateClicksOnPlayers();

private:
    void Release(const Lib::Engine::Vector2& pixel);
    void CheckClick(const Lib::Engine::Vector2& pixel);

    const Camera& _camera;
    const Ref<RawImage> _image;
    const TurntableStands _stands;
    GenderReactiveProperty& _gender;
    const Transform& _turntable;
    const float _minRadius;
    const float _maxRadius;
    std::optional<Lib::Engine::Vector2> _pressedAt;
};

}
