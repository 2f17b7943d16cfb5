#include "tools/level/prop_parts.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/imported_content.h"
#include "engine/particles/particle_system.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/transform.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

class PartReader
{
public:
    PartReader(PropParts& made, MapFaults& faults) : _made(made), _faults(faults) {}

    void Read(const PropKind& kind, const SceneNode& node, const JsonValue& text)
    {
        if (auto renderer = node.FindComponent<Renderer>())
        {
            auto& place = node.GetTransform();
            _made.Parts[kind.Name].push_back(
                {node.Name(), PrototypeOf(kind, *renderer, text), place.Position(), place.Rotation(), place.Scale()});
        }
        for (int i = 0; i < node.ChildCount(); ++i)
            Read(kind, node.Child(i), text.Find("children")->AsArray()->at(i));
    }

private:
    // a mesh, or none for particles; then the materials
    using Key = std::vector<const Object*>;

    std::size_t PrototypeOf(const PropKind& kind, Renderer& renderer, const JsonValue& text)
    {
        auto* meshRenderer = dynamic_cast<MeshRenderer*>(&renderer);
        Key key{meshRenderer ? meshRenderer->Mesh.Get() : nullptr};
        for (auto& material : renderer.SharedMaterials())
            key.push_back(material.Get());

        auto components = *text.Find("components")->AsArray();
        std::erase_if(components, [](const JsonValue& component) {
            auto& type = *component.Find("$type")->AsText();
            return type != "MeshRenderer" && type != "ParticleRenderer" && type != "ParticleSystem";
        });

        const auto name = renderer.Name() == kind.Name ? kind.Name : kind.Name + " " + renderer.Name();
        const auto [entry, isNew] = _ids.try_emplace(key, _made.Prototypes.size());
        if (isNew)
            _made.Prototypes.push_back({name, components});
        else if (auto& first = _made.Prototypes[entry->second]; !meshRenderer && first.Components != components)
            _faults.Report(kind.Name, "a material of its own for the particles " + name, "that of " + first.Name);
        return entry->second;
    }

    PropParts& _made;
    MapFaults& _faults;
    std::map<Key, std::size_t> _ids;
};

}

PropParts ReadPropParts(const PropTable& table, IContentFolder& source, const ContentBuildOptions& options,
                        MapFaults& faults)
{
    const FaultReceiver ignore = [](const ContentFault&) {};
    ImportedContent content(source, ignore);
    AssetStore store(content, ListContent(content, ignore), ignore);
    if (options.Trees)
        store.SetTreeReader(*options.Trees);
    if (options.BeforeLoad)
        options.BeforeLoad(store);

    PropParts made;
    PartReader reader(made, faults);
    for (auto& kind : table.Props)
        if (auto* root = store.Load<SceneNode>(kind.Blueprint()))
        {
            const auto text = store.TextOf(kind.Blueprint());
            reader.Read(kind, *root, ParseJson(text));
            made.Text += text;
        }
    return made;
}

}
