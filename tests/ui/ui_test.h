#pragma once

#include "engine/base/checked.h"
#include "engine/loop/task.h"
#include "engine/scene/copying.h"
#include "engine/scene/scene_steps.h"
#include "engine/scene/scenes.h"
#include "engine/tween/tween.h"
#include "engine_support/scene/application_state.h"
#include "engine_support/scene/scene_node_extension.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"
#include "ui/register_types.h"

#include <gtest/gtest.h>

#include <optional>

namespace Lib::Engine::UI
{

// Frames, and blueprints made of the framework's classes and the test's own.
class UiTest : public testing::Test
{
protected:
    using Files = std::map<std::string, std::string>;

    static constexpr double Frame = 0.05;

    ~UiTest() override
    {
        End();
        EXPECT_EQ(TakeLog(), "");
    }

    template <class... Own>
    static void AddTypes()
    {
        Preload::AddTypes();
        RegisterUiFrameworkTypes(Types());
        (Types().Add<Own>(), ...);
        Types().Seal();
    }

    // Begins anew with these preloaded files, and the windows' manager.
    void Start(Files files)
    {
        End();
        files["UI/Modals/ModalManager.blueprint"] = R"({ "ModalManager": { "_blockingPanel": "@Panel" }, "children": [
            { "name": "Panel", "active": false }, { "name": "Camera", "Camera": {} }] })";
        _preload.emplace(files);
        InstallSceneSteps();
        InstallTweenStep();
        ApplicationState::Init();
        RunFrame(0); // game time stands still in the first one
    }

    static SceneNode& Blueprint(std::string_view path)
    {
        return Deref(Preload::Resources().FindAtPath<SceneNode>(path));
    }

    // Begins anew with one node, whose members are given without their braces.
    SceneNode& StartWith(const std::string& members, Files files = {})
    {
        files["Node.blueprint"] = R"({ "rect": {}, )" + members + " }";
        Start(std::move(files));
        return Instantiate(Blueprint("Node"));
    }

    template <class T>
    static T& Part(SceneNode& root, std::string_view name = {})
    {
        return *(name.empty() ? root : *FindChildWithName(root, name)).FindComponent<T>();
    }

    static void Pass(double seconds)
    {
        for (double passed = Frame / 2; passed < seconds; passed += Frame)
            RunFrame(Frame);
    }

    // warnings and errors since the last call
    std::string TakeLog()
    {
        std::string text;
        for (; _taken < _log.Lines().size(); ++_taken)
            if (auto& line = _log.Lines()[_taken]; !line.starts_with("Log: "))
                text += line + "\n";
        return text;
    }

private:
    void End()
    {
        DestroyAllScenes();
        DropTasks();
        _preload.reset();
    }

    RecordedLog _log;
    std::size_t _taken = 0;
    std::optional<Preload> _preload;
};

// none while it runs
inline std::optional<bool> ResultOf(Task<bool> task)
{
    std::optional<bool> result;
    if (task.IsDone())
        RunTask([&]() -> Task<> { result = co_await task; }).Forget();
    return result;
}

}
