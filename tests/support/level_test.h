#pragma once

#include "engine/physics2d/scene_collider2d.h"
#include "engine/scene/scenes.h"
#include "engine_support/scene/layer_holder.h"
#include "tests/support/game_content_test.h"

// For tests that put a few things into an empty map, with the game's configs and layers.
class LevelTest : public GameContentTest
{
protected:
    using Vector2 = Lib::Engine::Vector2;
    using SceneNode = Lib::Engine::SceneNode;

    LevelTest() { OpenEmptyMap(); }
    ~LevelTest() override { Lib::Engine::DestroyAllScenes(); }

    // instead of the one before
    static void OpenEmptyMap()
    {
        Lib::Engine::ActivateSceneNow(Lib::Engine::MakeScene("Scenes/Empty", Lib::Engine::SceneMode::Single));
    }

    static SceneNode& NodeAt(Vector2 place)
    {
        SceneNode& node = Lib::Engine::MakeNode("Thing");
        node.GetTransform().SetPosition({place.x, 0, place.y});
        return node;
    }

    static void AddWall(Vector2 centre, Vector2 size)
    {
        SceneNode& wall = Lib::Engine::MakeNode("Wall");
        wall.SetLayer(Lib::Engine::LayerHolder::STATIC_OBSTACLES_LAYER);
        wall.GetTransform().SetPosition({centre, 0});
        wall.AddComponent<Lib::Engine::SceneCollider2D>()->SetBox(size);
    }
};
