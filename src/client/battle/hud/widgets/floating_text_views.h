#pragma once

#include "client/battle/hud/hud_names.h"
#include "client/battle/world/camera_proxy.h"

#include <string>

namespace Mechanic::Battle::Events::Payload
{
struct HealthChangedEvent;
}

// Texts that rise from a fighter and fade. They come from a pool, and give themselves back.
namespace App::Client::Battle::Views
{

using Mechanic::Battle::Impl::Client::CameraProxy;

// Its path lies on the battle's plane, or for the fighter whom the camera follows on the screen.
class SimpleFloatingTextView : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<SimpleFloatingTextView>& type);

protected:
    // The position is the event's, on the battle's plane.
    void BaseInit(Ref<CameraProxy> camera, Vector2 position, const Configs::FloatingTextConfig& config,
                  bool followScreen);

private:
    void OnLateUpdate() override;

    Lib::Engine::Vector3 GetScreenPosition(Vector2 point) const;

    Ref<RectTransform> _body;
    Ref<CanvasGroup> _bodyCanvasGroup;

    Ref<CameraProxy> _camera;
    const Configs::FloatingTextConfig* _floatingTextConfig = nullptr;
    Vector2 _startPosition{0};
    Vector2 _targetPosition{0};
    double _startTime = 0;
    bool _followScreen = false;
};

class HpFloatingTextView final : public SimpleFloatingTextView
{
public:
    void Init(Ref<CameraProxy> camera, Vector2 position,
              const Mechanic::Battle::Events::Payload::HealthChangedEvent& event,
              const Configs::FloatingTextColorsConfig& colors, const Configs::FloatingTextConfigBundle& bundle);

    static void Describe(TypeBuilder<HpFloatingTextView>& type);

private:
    void OnCreated() override;

    Ref<TextLabel> _text;
};

class StatusFloatingTextView final : public SimpleFloatingTextView
{
public:
    void Init(Ref<CameraProxy> camera, Vector2 position, const std::string& key,
              const Configs::FloatingTextConfig& config, const Color& color, bool followScreen);

    static void Describe(TypeBuilder<StatusFloatingTextView>& type);

private:
    Ref<TextLabel> _text;
};

// says what its template says
class AWordFloatingTextView : public SimpleFloatingTextView
{
public:
    void Init(Ref<CameraProxy> camera, Vector2 position, const Configs::FloatingTextConfig& config, const Color& color);

    static void Describe(TypeBuilder<AWordFloatingTextView>& type);

private:
    Ref<TextLabel> Text;
};

class MissFloatingTextView final : public AWordFloatingTextView
{
public:
    static void Describe(TypeBuilder<MissFloatingTextView>& type);
};

class ImmuneFloatingTextView final : public AWordFloatingTextView
{
public:
    static void Describe(TypeBuilder<ImmuneFloatingTextView>& type);
};

}
