#include "tests/programs/gallery/meadow.h"

#include "engine/audio/audio_source.h"
#include "engine/describe/type_builder.h"
#include "engine/input/input.h"
#include "engine/loop/clock.h"
#include "engine/physics2d/scene_collider3d.h"
#include "engine/render/camera.h"
#include "engine/render/camera_rig.h"
#include "engine/render/terrain.h"
#include "engine/scene/layers.h"
#include "engine/scene/scene_search.h"
#include "tests/programs/gallery/demo_features.h"

#include <fmt/format.h>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace Gallery
{

namespace
{

// also one that is off
SceneNode& NodeNamed(std::string_view name)
{
    Ref<SceneNode> found;
    VisitAllNodes(true, [&](const SceneNode& node) {
        found = node.Name() == name ? &node.GetTransform().Node() : nullptr;
        return bool(found);
    });
    if (!found)
        throw KeyNotFoundError("the meadow has no node " + std::string(name));
    return *found;
}

class MeadowWalker : public SceneBehaviour
{
public:
    bool Strolls = false;

    static void Describe(TypeBuilder<MeadowWalker>& type) { type.Define<SceneBehaviour>({}); }

private:
    static constexpr float speed = 5;
    static constexpr float farthest = 30; // from the middle: the view never reaches the rim

    void OnCreated() override
    {
        _ground = FindFirst<Terrain>();
        _rig = FindFirst<CameraRig>();
        _rig->Source->Target = &GetTransform();
        _rig->Update();
    }

    void OnUpdate() override
    {
        if (Input::WentDown(MouseButton::Left))
        {
            const auto ray = MouseRay();
            _isPressed = PickCapsule(ray.Origin, ray.Direction, -1) == &Node();
            if (_isPressed)
                Node().FindComponent<AudioSource>()->Play();
        }
        if (const auto way = WantedWay(); way != Vector3(0))
            Walk(glm::normalize(way));
        _rig->Update();
    }

    void OnQuitting() override
    {
        const auto place = GetTransform().Position();
        fmt::print("the figure stands at {:.1f}, {:.1f}\n", place.x, place.z);
    }

    static Ray MouseRay() { return Camera::Main()->ScreenPointToRay(Input::MousePosition()); }

    Vector3 WantedWay() const
    {
        if (Strolls)
            return {1, 0, 0};
        if (!Input::IsHeld(MouseButton::Left) || _isPressed)
            return {Input::Axis("Horizontal"), 0, Input::Axis("Vertical")};

        const auto ray = MouseRay();
        const auto way = (ray.PointAt(Plane().DistanceAlong(ray)) - GetTransform().Position()) * Vector3(1, 0, 1);
        return glm::length(way) > 0.3f ? way : Vector3(0);
    }

    void Walk(Vector3 direction)
    {
        auto place =
            glm::clamp(GetTransform().Position() + direction * speed * float(Clock::Delta()), -farthest, farthest);
        place.y = _ground->HeightAt(place);
        GetTransform().SetPosition(place);
        GetTransform().SetRotation(LookRotation(direction));
    }

    Ref<Terrain> _ground;
    Ref<CameraRig> _rig;
    bool _isPressed = false; // the held button went down on the figure
};

// Lends the active pipeline the demo features whose nodes are on.
class MeadowFeatures : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<MeadowFeatures>& type) { type.Define<SceneBehaviour>({}); }

private:
    void OnCreated() override
    {
        _darknessNode = &NodeNamed("Darkness");
        _glowNode = &NodeNamed("Glow");
        _darkness = std::make_unique<DarknessFeature>();
        _glow = std::make_unique<GlowFeature>();
        _glow->Layers = {LayerMask({"BloomedObjects"})};

        _pipeline = RenderPipelineAsset::Active;
        _hadDepthTexture = _pipeline->HasDepthTexture;
        _pipeline->RendererFeatures.insert(_pipeline->RendererFeatures.end(), {_darkness.get(), _glow.get()});
    }

    void OnUpdate() override
    {
        for (auto [key, node] : {std::pair(Key::Digit1, _darknessNode), {Key::Digit2, _glowNode}})
            if (Input::WentDown(key))
                node->SetActive(!node->IsActive());

        _darkness->IsEnabled = _darknessNode->IsActive();
        _darkness->Center = _darknessNode->GetTransform().Position();
        _darkness->Radius = _darknessNode->GetTransform().Scale().x;
        _glow->IsEnabled = _glowNode->IsActive();
        _pipeline->HasDepthTexture = _hadDepthTexture || _glow->IsEnabled;
    }

    void OnDestroyed() override
    {
        _darkness.reset();
        _glow.reset();
        std::erase_if(_pipeline->RendererFeatures, [](auto& feature) { return !feature; });
        _pipeline->HasDepthTexture = _hadDepthTexture;
    }

    Ref<SceneNode> _darknessNode;
    Ref<SceneNode> _glowNode;
    std::unique_ptr<DarknessFeature> _darkness;
    std::unique_ptr<GlowFeature> _glow;
    Ref<RenderPipelineAsset> _pipeline;
    bool _hadDepthTexture = false;
};

}

void RegisterMeadowTypes()
{
    Types().Add<MeadowWalker>();
    Types().Add<MeadowFeatures>();
    Types().Seal();
}

void BringMeadowToLife(const Options& options)
{
    NodeNamed("Figure").AddComponent<MeadowWalker>()->Strolls = !options.Output.empty();
    MakeNode("Features").AddComponent<MeadowFeatures>();
}

}
