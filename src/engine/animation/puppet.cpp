/*
 * Mixes the clips of all layers into one value for each channel and writes these to nodes and
 * members. Bind makes a channel for each entry of the controller's list and records its rest; Mix
 * then starts from the undriven values and lets layer after layer act on them. MoveNodes and
 * WriteMembers carry out the result. Node values are relative to rest, while member values are
 * absolute.
 */
#include "engine/animation/puppet.h"

#include "engine/animation/clip_channels.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"

#include <glm/gtc/quaternion.hpp>

#include <algorithm>

namespace Lib::Engine
{

namespace
{

Vector4 AsVector(Quaternion rotation) { return {rotation.x, rotation.y, rotation.z, rotation.w}; }
// The quaternion's constructor takes w first, whereas the vector holds it last.
Quaternion AsRotation(Vector4 vector) { return {vector.w, vector.x, vector.y, vector.z}; }

// A rotation and its negative are the same; of two that point apart the mean is the long way round.
Vector4 AlignedWith(Vector4 other, Vector4 rotation) { return glm::dot(other, rotation) < 0 ? -rotation : rotation; }

Vector4 RestOf(Transform& node, TrackKind kind)
{
    if (kind == TrackKind::Rotation)
        return AsVector(node.LocalRotation());
    if (kind == TrackKind::Size)
        return {node.LocalScale(), 0};
    return AsRect(node) ? Vector4(AsRect(node)->AnchoredPosition(), 0, 0) : Vector4(node.LocalPosition(), 0);
}

bool IsInMask(const SceneNode& root, const AnimatorLayer& layer, const SceneNode& node)
{
    if (std::ranges::count(layer.Nodes, node.Name()) > 0)
        return true;
    // Stops before the root, so the root's own name in Branches selects nothing. A node named
    // there includes itself and all below it.
    for (auto* above = &node; above != &root; above = above->Parent().Get())
        if (std::ranges::count(layer.Branches, above->Name()) > 0)
            return true;
    return false;
}

}

SceneNode* FindBone(SceneNode& root, std::string_view name)
{
    if (name.empty())
        return &root;
    for (auto& child : root.Children())
        if (auto* found = child->Name() == name ? child.get() : FindBone(*child, name))
            return found;
    return nullptr;
}

void Puppet::Bind(SceneNode& root, const AnimatorController& controller)
{
    // Old channels go back to rest first, or the last mixed pose would be recorded as the new
    // rest.
    Release();
    for (auto& [target, kind] : controller.Channels().All())
    {
        // A target that isn't found still gets a channel, because clips refer to channels by their
        // place in this list.
        auto& channel = _channels.emplace_back(kind);
        if (kind == TrackKind::Member)
        {
            if ((channel.Member = DrivenMember::Find(root, target)))
                channel.Rest = channel.Member->Read();
        }
        else if (auto* node = FindBone(root, target))
        {
            channel.Node = &node->GetTransform();
            channel.Rest = RestOf(*channel.Node, kind);
        }
        channel.Written = channel.Rest;
    }
    for (auto& layer : controller.Layers)
        BindMask(root, layer);
}

// Masks are about nodes: members are in all of them.
void Puppet::BindMask(SceneNode& root, const AnimatorLayer& layer)
{
    const bool isEverything = layer.Branches.empty() && layer.Nodes.empty();
    // Masks lie one layer after another: with 10 channels, those of layer 1 start at 10, which Mix
    // relies on.
    for (auto& channel : _channels)
        _masks.push_back(channel.Node ? isEverything || IsInMask(root, layer, channel.Node->Node())
                                      : channel.Member.has_value());
}

void Puppet::Release()
{
    // Undriven values make the two writers below restore the rest.
    for (auto& channel : _channels)
        channel.Value = channel.Undriven();
    MoveNodes();
    WriteMembers();
    _channels.clear();
    _masks.clear();
}

void Puppet::Mix(const AnimatorController& controller, const StateMachine& states)
{
    for (auto& channel : _channels)
        channel.Value = channel.Undriven();

    for (int layer = 0; layer < states.LayerCount(); ++layer)
    {
        const auto mask = _masks.cbegin() + layer * std::ssize(_channels);
        states.VisitClips(layer, [&](const PlayedClip& played) {
            const auto places = controller.Channels().OfClip(played.Motion);
            const float seconds = played.Seconds();
            for (std::size_t i = 0; i < places.size(); ++i)
                if (auto& track = played.Clip.Tracks[i]; mask[places[i]])
                {
                    // Turns are sampled as Euler angles and converted only here, since their
                    // channel mixes quaternions.
                    const Vector4 value = track.At(seconds);
                    _channels[places[i]].Gather(track.Kind == TrackKind::Turn ? AsVector(FromEuler(value)) : value,
                                                played.Weight);
                }
        });
        // A channel that got no weight in this layer keeps what the layers before it made.
        for (auto& channel : _channels)
            if (channel.Weight > 0)
                channel.TakeLayer(controller.Layers[layer].Adds);
    }
}

void Puppet::MoveNodes()
{
    for (auto& channel : _channels)
        if (auto* node = channel.Node.Get())
            channel.Move(*node);
}

void Puppet::WriteMembers()
{
    // The exchange hands out the last written value for the comparison while storing the new one.
    for (auto& channel : _channels)
        if (channel.Member && std::exchange(channel.Written, channel.Value) != channel.Value)
            channel.Member->Write(channel.Value);
}

Vector4 Puppet::Channel::Undriven() const
{
    if (Kind == TrackKind::Member)
        return Rest;
    // What leaves the rest unchanged: the identity rotation, a factor of 1 for sizes, an offset of
    // 0 for the others.
    return Kind == TrackKind::Rotation ? Vector4(0, 0, 0, 1) : Vector4(Kind == TrackKind::Size);
}

void Puppet::Channel::Gather(Vector4 value, float weight)
{
    // A sum that is still zero has a dot product of 0, so the first rotation keeps its sign.
    Sum += (Kind == TrackKind::Rotation ? AlignedWith(Sum, value) : value) * weight;
    Weight += weight;
}

void Puppet::Channel::TakeLayer(bool adds)
{
    // Weight the clips leave over goes to a value that changes nothing. With 4 so far and a clip
    // at 8 with weight 0.25, a replacing layer gives 2 + 3 = 5, an adding one 4 + 2 = 6. An adding
    // layer needs 0 for members, whose undriven value is their rest.
    const Vector4 unchanged = !adds ? Value : Kind == TrackKind::Member ? Vector4(0) : Undriven();
    Gather(unchanged, std::max(1 - Weight, 0.0f));
    const Vector4 mixed = Kind == TrackKind::Rotation ? AsVector(Normalized(AsRotation(Sum))) : Sum;
    // Cleared here so that the next layer starts from nothing.
    Sum = Vector4(0), Weight = 0;

    if (!adds)
        Value = mixed;
    else if (Kind == TrackKind::Rotation)
        Value = AsVector(AsRotation(Value) * AsRotation(mixed));
    else
        Value = Kind == TrackKind::Size ? Value * mixed : Value + mixed;
}

void Puppet::Channel::Move(Transform& node)
{
    if (Kind == TrackKind::Rotation)
        node.SetLocalRotation(AsRotation(Rest) * AsRotation(Value));
    else if (Kind == TrackKind::Size)
        node.SetLocalScale(Rest * Value);
    else if (auto* rect = AsRect(node))
        MoveRect(*rect);
    else
        node.SetLocalPosition(Rest + Value);
}

void Puppet::Channel::MoveRect(RectTransform& rect)
{
    // a layout has placed it anew
    if (rect.AnchoredPosition() != Vector2(Written))
        Rest = Vector4(rect.AnchoredPosition(), 0, 0);
    // With a rest of 10 and a value of 5, 15 was written; if the rectangle is now at 40, that
    // becomes the rest and 45 is written.
    Written = Rest + Value;
    if (rect.AnchoredPosition() != Vector2(Written))
        rect.SetAnchoredPosition(Written);
}

}
