/*
 * Gives scene tests a behaviour that writes its lifecycle callbacks into one shared list, and a
 * fixture that starts them with a fresh frame loop and that list empty. A test changes something
 * and compares what TakeEvents returns, which also empties the list for the next comparison.
 */
#pragma once

#include "engine/assets/register_types.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/copying.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/scene_steps.h"
#include "engine/scene/scenes.h"

#include <gtest/gtest.h>
#include <string>
#include <vector>

namespace Lib::Engine
{

// What happened, as "Parent created".
inline std::vector<std::string> events;

inline std::vector<std::string> TakeEvents() { return std::exchange(events, {}); }

// Notes its callbacks.
class Recorder : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<Recorder>& type) { type.Define<SceneBehaviour>({}); }

protected:
    void Note(const char* what) { events.push_back(Name() + " " + what); }

    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnStarted() override { Note("started"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override { Note("destroyed"); }
};

// A frame loop with scenes, fresh for each test.
class SceneTest : public testing::Test
{
protected:
    using Events = std::vector<std::string>;

    SceneTest()
    {
        // The type registry outlives a single test, so the common types are added once per
        // process, by the first fixture made.
        static const bool isRegistered = [] {
            RegisterAssetTypes(Types());
            RegisterSceneTypes(Types());
            Types().Add<Recorder>();
            Types().Seal();
            return true;
        }();
        (void)isRegistered;
        ResetLoop();
        InstallSceneSteps();
        // The teardown of the test before still notes its destroyed nodes, so the list is emptied
        // here.
        events.clear();
    }

    ~SceneTest() override
    {
        DestroyAllScenes();
        RunFrame(0);
        ResetLoop();
    }
};

}
