/*
 * Builds a GltfModel from a glTF file and lays the outfits of a text model over it. The scene's
 * nodes are read first, because meshes, skins and clips find their nodes through the table from
 * file index to frame node that this fills. Outfits come last and are matched by name. Places,
 * turns and shapes are mirrored into left-handed space, and clip keys are stored relative to the
 * node's place at rest. Input that breaks a check is thrown as a Mistake.
 */
#include "tools/art/gltf/gltf_model.h"

#include "engine/scene/rotation.h"
#include "tools/art/gltf/gltf_file.h"
#include "tools/art/gltf/gltf_mesh.h"

#include <glm/gtc/quaternion.hpp>

#include <algorithm>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

// Bounds the recursion of AddNode. Roots have depth 0, so 65 levels pass.
constexpr int deepestNode = 64;

// Takes x, y, z, w, while the quaternion is built with w first. Mirroring x keeps turns about x
// and reverses those about y and z.
Quaternion MirroredTurn(Vector4 parts) { return {parts.w, parts.x, -parts.y, -parts.z}; }

// none in the file: `otherwise`
Vector4 NumbersOf(std::span<const double> numbers, std::size_t count, Vector4 otherwise)
{
    // An empty list is allowed and leaves `otherwise` as it is. With a count of 3 the fourth
    // number also comes from there.
    if (!numbers.empty() && numbers.size() != count)
        throw Mistake(std::to_string(count) + " numbers", std::to_string(numbers.size()));
    for (int i = 0; i < std::ssize(numbers); ++i)
        otherwise[i] = Finite(numbers[i]);
    return otherwise;
}

// Splits a matrix, stored column by column, into place, scale and rotation, after mirroring it on
// both sides.
void TakeMatrix(ModelNode& node, std::span<const double> numbers)
{
    if (numbers.size() != 16)
        throw Mistake("16 numbers", std::to_string(numbers.size()));
    auto column = [&](int i) {
        return Vector3(NumbersOf(numbers.subspan(4 * i, 4), 4, {}) * GltfMirror * GltfMirror[i]);
    };
    glm::mat3 axes(column(0), column(1), column(2));
    node.Position = column(3);
    node.Scale = {glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2])};
    // A negative determinant means that the axes hold a reflection, which no quaternion can
    // express. It is moved into the x scale: axes of (-2, 0, 0), (0, 3, 0) and (0, 0, 4) give the
    // scale (-2, 3, 4), and the division below leaves a pure rotation.
    node.Scale.x *= glm::determinant(axes) < 0 ? -1 : 1;
    for (int i = 0; i < 3; ++i)
        axes[i] /= node.Scale[i];
    node.Rotation = glm::quat_cast(axes);
}

ModelNode PlaceOf(const tinygltf::Node& entry)
{
    ModelNode node;
    node.Position = NumbersOf(entry.translation, 3, Vector4(0)) * GltfMirror;
    node.Rotation = MirroredTurn(NumbersOf(entry.rotation, 4, {0, 0, 0, 1}));
    // Scaling along the axes is the same on both sides of the mirror, so no sign changes.
    node.Scale = NumbersOf(entry.scale, 3, Vector4(1));
    if (!entry.matrix.empty())
        TakeMatrix(node, entry.matrix);
    // Written as a negated test so that NaN is refused too, such as TakeMatrix gets from a column
    // of zeros. Later code divides by this scale and normalizes this rotation.
    if (!(std::abs(node.Scale.x * node.Scale.y * node.Scale.z) > 1e-12f && glm::length(node.Rotation) > 0.1f))
        throw Mistake("a scale and a rotation that are not 0", "the node \"" + entry.name + '"');
    node.Rotation = Normalized(node.Rotation);
    return node;
}

// Names are parts of paths and addresses.
std::string PlainName(std::string name, const char* otherwise)
{
    // Takes an unsigned char because std::isalnum is undefined for negative values. "Arm.L"
    // becomes "Arm_L", so different names may become equal; AddNode tells them apart again.
    std::ranges::replace_if(name, [](unsigned char letter) { return !std::isalnum(letter); }, '_');
    return name.empty() ? otherwise : name;
}

// Of a key or of a slope, counted from the node's place at rest.
Vector4 FromRest(Vector4 value, bool isSlope, TrackKind kind, const ModelNode& rest)
{
    // A slope is a rate of change, which a constant offset does not alter, so the rest position is
    // taken off keys alone. With a rest at y = 2, a key at y = 5 becomes 3, while a slope of 1
    // stays 1.
    if (kind == TrackKind::Move)
        return {Vector3(value * GltfMirror) - (isSlope ? Vector3(0) : rest.Position), 0};
    // Sizes are ratios: a key of 3 on a rest scale of 2 gives 1.5. Slopes are divided in the same
    // way.
    if (kind == TrackKind::Size)
        return {Vector3(value) / rest.Scale, 0};
    // The conjugate is the inverse only for a unit quaternion; PlaceOf has normalized the rest
    // rotation.
    const Quaternion turn = glm::conjugate(rest.Rotation) * MirroredTurn(value);
    return {turn.x, turn.y, turn.z, turn.w};
}

bool EndsAsItBegins(const ClipTrack& track)
{
    const Vector4 first = track.Values.front(), last = track.Values.back();
    // A quaternion and its negative are the same turn, so a rotation may also end at the negated
    // first value.
    return glm::distance(first, last) < 1e-3f ||
           (track.Kind == TrackKind::Rotation && glm::distance(first, -last) < 1e-3f);
}

class GltfReader
{
public:
    GltfReader(const GltfFile& file, const Model& text, std::string address)
        : _file(file),
          _text(text),
          _address(std::move(address)),
          _nodeOf(file.nodes.size(), -1)
    {}

    GltfModel Read()
    {
        // The text's first node becomes node 0 of the frame, and the roots of the scene hang from
        // it. That is why the loop over outfits skips it.
        Nodes() = {_text.Nodes.front()};
        // A file that names no default scene has -1 there and gets its first one.
        for (int root : GltfFile::At(_file.scenes, std::max(_file.defaultScene, 0), "scenes").nodes)
            AddNode(root, 0, 0);
        for (std::size_t i = 0; i < _nodeOf.size(); ++i)
            if (_nodeOf[i] >= 0 && _file.nodes[i].mesh >= 0)
                AddMesh(_file.nodes[i], _nodeOf[i]);
        for (auto& animation : _file.animations)
            AddClip(animation);
        for (auto& node : std::span(_text.Nodes).subspan(1))
            Outfit(node);
        // Moves the model out, so a reader serves for one call.
        return std::move(_model);
    }

private:
    std::vector<ModelNode>& Nodes() { return _model.Frame.Nodes; }

    int NodeOf(int index) const
    {
        const int node = GltfFile::At(_nodeOf, index, "nodes");
        if (node < 0)
            throw Mistake("a node of the scene", "the node " + std::to_string(index));
        return node;
    }

    // As in a text, the first mesh that needs no node of its own is the root's.
    bool IsBodyOfRoot(int index, const ModelNode& node) const
    {
        auto& entry = _file.nodes[index];
        const bool isUnmoved = PoseMatrix(node.Position, node.Rotation, node.Scale) == Matrix4(1);
        const bool isAnimated = std::ranges::any_of(_file.animations, [&](auto& animation) {
            return std::ranges::count(animation.channels, index, &tinygltf::AnimationChannel::target_node) > 0;
        });
        // A node that the text names must stay in the frame, or Outfit would not find it. No 0 in
        // _nodeOf means that no earlier mesh has taken the root.
        return entry.mesh >= 0 && node.Parent == 0 && entry.children.empty() && isUnmoved && !isAnimated &&
               !_text.FindNode(node.Name) && std::ranges::count(_nodeOf, 0) == 0;
    }

    // `index` counts in the file, `parent` in the frame.
    void AddNode(int index, int parent, int depth)
    {
        auto& entry = GltfFile::At(_file.nodes, index, "nodes");
        // A node that already has a place was reached by a second path or by a cycle.
        if (_nodeOf[index] >= 0 || depth > deepestNode)
            throw Mistake("a tree of nodes", "the node " + std::to_string(index) + " twice, or too deep");

        auto node = PlaceOf(entry);
        node.Parent = parent;
        node.Outfit.CastsShadows = Nodes().front().Outfit.CastsShadows;
        // Outfits are matched by name, so names must be unique. A second "Arm" at index 7 becomes
        // "Arm_7", and the suffix is repeated until the name is free.
        for (node.Name = PlainName(entry.name, "Node"); _model.Frame.FindNode(node.Name);)
            node.Name += "_" + std::to_string(index);
        // The size before the push is the index that the node is about to get. Children are added
        // afterwards, so a parent stands before them.
        _nodeOf[index] = IsBodyOfRoot(index, node) ? 0 : int(Nodes().size());
        if (_nodeOf[index] > 0)
            Nodes().push_back(std::move(node));
        for (int child : entry.children)
            AddNode(child, _nodeOf[index], depth + 1);
    }

    void AddMesh(const tinygltf::Node& entry, int node)
    {
        GltfMesh read(_file, entry.mesh, entry.skin);
        ModelMesh mesh{.Node = node, .Box = Bounds::Around(read.Data.Vertices)};
        // Bones keep the order of the skin's joints, which is also that of the bind poses and of
        // the bone numbers in the vertices.
        if (entry.skin >= 0)
            for (int joint : _file.skins[entry.skin].joints)
                mesh.Bones.push_back(NodeOf(joint));
        if (read.Texture >= 0)
        {
            // The address depends on the texture's index alone, so meshes that share a texture
            // also share one entry.
            mesh.Texture = _address + "_Texture" + std::to_string(read.Texture);
            _model.Textures[mesh.Texture] = _file.ImageFile(read.Texture);
        }
        _model.Frame.Meshes.push_back(std::move(mesh));
        // The data is moved only now, after its box was taken. Both lists grow together and must
        // stay in step.
        _model.Meshes.push_back(std::move(read.Data));
    }

    void AddClip(const tinygltf::Animation& animation)
    {
        static const std::map<std::string, TrackKind> kinds{
            {"translation", TrackKind::Move}, {"rotation", TrackKind::Rotation}, {"scale", TrackKind::Size}};

        // The small start value keeps the length above 0 when all keys lie at time 0.
        Clip clip{.Name = PlainName(animation.name, "Clip"), .Length = 0.001f};
        for (auto& channel : animation.channels)
            if (auto kind = kinds.find(channel.target_path); kind != kinds.end())
            {
                auto& sampler = GltfFile::At(animation.samplers, channel.sampler, "samplers");
                clip.Tracks.push_back(TrackOf(sampler, kind->second, Nodes()[NodeOf(channel.target_node)]));
                clip.Length = std::max(clip.Length, clip.Tracks.back().Times.back());
            }
        // A track with a single key ends as it begins, and a clip without tracks counts as
        // looping.
        clip.Loops = std::ranges::all_of(clip.Tracks, EndsAsItBegins);
        _model.Clips.push_back(std::move(clip));
    }

    ClipTrack TrackOf(const tinygltf::AnimationSampler& sampler, TrackKind kind, const ModelNode& node) const
    {
        const bool isCurve = sampler.interpolation == "CUBICSPLINE", isStep = sampler.interpolation == "STEP";
        ClipTrack track{node.Name, kind, isCurve ? KeyBlend::Curve : isStep ? KeyBlend::Step : KeyBlend::Linear};
        for (auto time : _file.Elements(sampler.input))
            track.Times.push_back(time.x);
        // Equal times pass. AddClip relies on the order when it takes the last time as the
        // greatest.
        if (!std::ranges::is_sorted(track.Times))
            throw Mistake("keys in order of time", "others for the node " + node.Name);

        // a curve has a slope before and after each value
        const auto values = _file.Elements(sampler.output);
        const std::size_t perKey = isCurve ? 3 : 1;
        if (values.size() != track.Times.size() * perKey)
            throw Mistake("a value for each key", "others for the node " + node.Name);
        for (std::size_t i = 0; i < values.size(); i += perKey)
        {
            // `perKey / 2` is 1 for a curve and 0 otherwise, so it picks the middle of three or
            // the lone value. The second key of a curve has its slopes at 3 and 5 and its value at
            // 4.
            track.Values.push_back(FromRest(values[i + perKey / 2], false, kind, node));
            if (!isCurve)
                continue;
            track.SlopesBefore.push_back(FromRest(values[i], true, kind, node));
            track.SlopesAfter.push_back(FromRest(values[i + 2], true, kind, node));
        }
        return track;
    }

    void Outfit(ModelNode written)
    {
        if (auto node = _model.Frame.FindNode(written.Name))
            Nodes()[*node].Outfit = written.Outfit;
        else if (!written.Outfit.Components.empty() || !written.Outfit.Blueprint.empty())
        {
            // Nodes added earlier by this loop are found as well. If the parent has no node in the
            // frame, the root takes its place.
            written.Parent = _model.Frame.FindNode(_text.Nodes[written.Parent].Name).value_or(0);
            Nodes().push_back(std::move(written));
        }
    }

    const GltfFile& _file;
    const Model& _text;
    std::string _address;
    // Also marks which nodes AddNode has visited.
    std::vector<int> _nodeOf; // by the file's index; -1 outside its scene
    GltfModel _model;
};

}

GltfModel ReadGltf(SourceFile& source, const std::string& path, const Model& text, const std::string& address)
{
    // The reader borrows the file, which therefore has to live until Read returns.
    const GltfFile file(source, path);
    return GltfReader(file, text, address).Read();
}

}
