#pragma once

#include "client/presentation/actors/friend_foe_color.h"
#include "client/presentation/teams/relations.h"

// What lies on the ground around a monster that fighters can capture.
namespace Mechanic::Battle::Impl::Client
{

// Three rings: where a capture begins, where the monster attacks, and where its captor must stay.
class CaptureTargetRadiusViewProxy final : public Lib::Engine::SceneBehaviour
{
public:
    // a ring of radius 0 is hidden
    void InitRadiuses(float captureRadius, float attackRadius, float holdRadius);
    void SetState(CaptureStateEnum state);

    // holds the rings
    const Lib::Engine::Ref<Lib::Engine::SceneNode>& Root() const { return _root; }

    static void Describe(Lib::Engine::TypeBuilder<CaptureTargetRadiusViewProxy>& type);

private:
    using RendererRef = Lib::Engine::Ref<Lib::Engine::Renderer>;

    void OnStarted() override;

    void SetRadius(Lib::Engine::Renderer& ring, float radius) const;
    void SetColor(Lib::Engine::Renderer& ring, const Lib::Engine::Color& color) const;

    float _ringThickness = 0.05f; // in the world, whatever the radius
    std::string _radiusColorName = "_Main_Color";
    std::string _ringThicknessName = "_Thickness";
    RendererRef _captureRadiusRenderer;
    RendererRef _attackRadiusRenderer;
    RendererRef _holdRadiusRenderer;
    Lib::Engine::Color _friendColor;
    Lib::Engine::Color _foeColor;
    Lib::Engine::Ref<Lib::Engine::SceneNode> _root;
};

// The disc that fills while somebody captures.
class CaptureProgressViewProxy final : public AFriendFoeColorComponent
{
public:
    void Init(Relationship relationship, float progress);

    static void Describe(Lib::Engine::TypeBuilder<CaptureProgressViewProxy>& type);

private:
    Relationship _currentRelationship = Relationship::None;
    float _currentProgress = 0;
};

}
