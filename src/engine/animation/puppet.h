#pragma once

#include "engine/animation/driven_member.h"
#include "engine/animation/state_machine.h"

namespace Lib::Engine
{

class RectTransform;
class Transform;

// The first node of that name below the root, depth first. An empty name is the root itself.
SceneNode* FindBone(SceneNode& root, std::string_view name);

// The nodes and members below a root that a controller's clips drive, with their values at rest.
class Puppet
{
public:
    // Puts back to rest what it held before. What it finds is taken to be at rest; what it doesn't find is left out.
    void Bind(SceneNode& root, const AnimatorController& controller);
    void Release();

    // Mixes all layers. What no clip drives is at rest.
    void Mix(const AnimatorController& controller, const StateMachine& states);

    // Both write the mixed pose. Members may switch nodes, so they are written only where they changed.
    void MoveNodes();
    void WriteMembers();

private:
    struct Channel
    {
        TrackKind Kind = TrackKind::Member;
        Ref<Transform> Node{};
        std::optional<DrivenMember> Member{};
        Vector4 Rest{0};
        Vector4 Written{0};

        // That of a node counts from its rest.
        Vector4 Value{0};

        // of the layer that is being mixed
        Vector4 Sum{0};
        float Weight = 0;

        Vector4 Undriven() const;
        void Gather(Vector4 value, float weight);
        void TakeLayer(bool adds);
        void Move(Transform& node);
        void MoveRect(RectTransform& rect);
    };

    void BindMask(SceneNode& root, const AnimatorLayer& layer);

    std::vector<Channel> _channels;
    std::vector<bool> _masks; // for each layer, all channels
};

}
