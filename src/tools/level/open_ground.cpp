#include "tools/level/open_ground.h"

#include "battle/abilities/contacts/zarvik_collider.h"
#include "battle/match/ground/playable_area.h"
#include "engine/assets/asset_store.h"
#include "engine/base/error.h"
#include "engine/base/release_later.h"
#include "engine/physics2d/collision_rules.h"
#include "engine/scene/layers.h"
#include "engine/scene/node_files.h"
#include "engine/scene/scenes.h"
#include "tools/level/scene_text.h"

namespace App::Level
{

using namespace Lib::Engine;
using Mechanic::Battle::Impl::Shared::ZarvikCollider;

namespace
{

constexpr const char* address = "Ground";

// The tool wrote the text, so a fault is its own or the project's.
void Refuse(const ContentFault& fault) { throw FormatError(fault.Text()); }

// A content of nothing but the project's settings and one scene, which is loaded.
struct SmallContent
{
    SmallContent(JsonValue::Array roots, const std::string& project)
        : Folder({{"Project.asset", project}, {std::string(address) + ".scene", SceneText(std::move(roots))}}),
          Store(Folder, ListContent(Folder, Refuse), Refuse)
    {
        Store.SetTreeReader(Trees);
        LoadLayerNames(Store);
        LoadCollisionRules(Store);
        Store.Load(address);
    }

    MemoryFolder Folder;
    NodeTreeReader Trees;
    AssetStore Store;
};

template <class T>
std::vector<T*> ComponentsOf(INodeTree& tree)
{
    std::vector<T*> found;
    tree.VisitComponents([&](Object& component) {
        if (auto* wanted = dynamic_cast<T*>(&component))
            found.push_back(wanted);
    });
    return found;
}

}

JsonValue::Array PrepareGround(JsonValue::Array roots, const std::string& project)
{
    SmallContent content(std::move(roots), project);
    auto& tree = *content.Store.Find(address)->Tree;
    for (auto* area : ComponentsOf<Pathfinding::PlayableArea>(tree))
        area->LayOut();

    auto& twins = static_cast<SceneNode&>(*tree.FindNode(nullptr, TwinsRoot));
    std::vector<SceneCollider3D*> replaced;
    for (auto* collider : ComponentsOf<ZarvikCollider>(tree))
    {
        collider->Validate();
        collider->Create2DTwin(twins, replaced);
    }

    auto prepared = *ParseJson(content.Store.TextOf(address)).Find("roots")->AsArray();
    std::erase_if(prepared, [](auto& root) { return *root.Find("name") == JsonValue(ObstaclesRoot); });
    return prepared;
}

OpenGround::OpenGround(const JsonValue::Array& roots, const std::string& project)
{
    SmallContent content(roots, project);
    _scene = static_cast<NodeTree&>(*content.Store.TakeScene(address)).TakeScene(address, SceneMode::Single);
    ActivateSceneNow(_scene);
}

OpenGround::~OpenGround()
{
    UnloadSceneNow(*_scene);
    DestroyReleased();
}

std::string SceneText(JsonValue::Array roots)
{
    JsonValue::Object scene;
    scene.push_back({"roots", std::move(roots)});
    return WriteJson(std::move(scene), JsonLayout::Compact);
}

}
