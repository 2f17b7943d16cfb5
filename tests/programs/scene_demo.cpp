// Prints every callback of behaviours while scenes are loaded, templates copied, nodes switched and scenes
// changed. The output is the same in every run and stands in scene_demo.txt.

#include "engine/assets/catalogue.h"
#include "engine/assets/register_types.h"
#include "engine/base/process.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/copying.h"
#include "engine/scene/register_types.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/scene/scene_loading.h"
#include "engine/scene/scene_search.h"
#include "engine/scene/scene_steps.h"
#include "engine/scene/start_content.h"

#include <cstdio>
#include <map>
#include <string>

namespace
{

using namespace Lib::Engine;

// Runs a fixed script of scene operations on content held in a map of strings, and prints a line
// for each callback, log entry and scene event. Speaker does the printing, and its subclasses each
// add one disturbance while they are being created. main registers the types, installs the content
// and the listeners, and then drives the frames by hand until the final loop. All output passes
// through Print, which this flag silences where the number of frames may differ between modes.
bool isQuiet = false;

void Print(const std::string& line)
{
    if (!isQuiet)
        std::printf("%s\n", line.c_str());
}

void PrintTitle(const std::string& title) { Print("\n" + title); }

// Says what happens to it.
class Speaker : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<Speaker>& type) { type.Define<SceneBehaviour>({}); }

protected:
    void Say(const std::string& what) { Print("  " + Name() + ": " + what); }

    void OnCreated() override { Say("created"); }
    void OnEnabled() override { Say("enabled"); }
    void OnStarted() override { Say("started"); }
    void OnUpdate() override { Say("update"); }
    void OnLateUpdate() override { Say("late update"); }
    void OnDisabled() override { Say("disabled"); }
    void OnDestroyed() override { Say("destroyed"); }
    void OnQuitting() override { Say("quitting"); }
};

// Runs first in its batch and turns one node on and one off.
class Switch : public Speaker
{
public:
    static void Describe(TypeBuilder<Switch>& type)
    {
        // The fields are described under their own names, which is how the blueprint fills them:
        // "_on" with "@Lamp" and "_off" with "@Sun".
        type.Define<Speaker>({FIELD(_on), FIELD(_off)});
        type.OrderNumber(-1);
    }

private:
    void OnCreated() override
    {
        Say("created, switches " + _on->Name() + " on and " + _off->Name() + " off");
        // The line is printed before the switching, so callbacks set off by these calls appear
        // after it. In Hut the Lamp starts inactive and the Sun active, so both calls change
        // something.
        _on->SetActive(true);
        _off->SetActive(false);
    }

    Ref<SceneNode> _on, _off;
};

// Switches off its own node from inside its creation, so the output shows which callbacks still
// follow for it.
class Shy : public Speaker
{
public:
    static void Describe(TypeBuilder<Shy>& type) { type.Define<Speaker>({}); }

private:
    void OnCreated() override
    {
        Say("created, switches its node off");
        Node().SetActive(false);
    }
};

// Throws out of its creation, so the output shows how the engine deals with a failing callback and
// what still comes for this behaviour.
class Clumsy : public Speaker
{
public:
    static void Describe(TypeBuilder<Clumsy>& type) { type.Define<Speaker>({}); }

private:
    void OnCreated() override
    {
        Say("created, fails");
        throw Error("on purpose");
    }
};

// Survives all scenes.
class Host : public Speaker
{
public:
    static void Describe(TypeBuilder<Host>& type) { type.Define<Speaker>({}); }

private:
    void OnCreated() override
    {
        // An override replaces Speaker's line, so the base is called to keep "created" in the
        // output.
        Speaker::OnCreated();
        KeepAcrossScenes(Node());
    }
};

// The keys carry the file's ending, while main asks for "Scenes/Map" and "Hut" without it. Each
// "$type" must be one of the types that main registers. The map uses Hut too, so the blueprint's
// nodes appear both by copying and by loading a scene.
const std::map<std::string, std::string> files{
    {"Scenes/Boot.scene", R"({ "roots": [
        { "name": "Host", "components": [ { "$type": "Host" } ] },
        { "name": "Logo", "components": [ { "$type": "Speaker" } ] } ] })"},
    {"Scenes/Map.scene", R"({ "roots": [
        { "use": "Hut", "name": "Hut0" },
        { "name": "Tree", "components": [ { "$type": "Speaker", "enabled": false } ] } ] })"},
    {"Scenes/Hud.scene", R"({ "roots": [ { "name": "Hud", "components": [ { "$type": "Speaker" } ] } ] })"},
    {"Hut.blueprint", R"({ "components": [ { "$type": "Speaker" } ], "children": [
        { "name": "Door", "components": [ { "$type": "Speaker" } ] },
        { "name": "Lamp", "active": false, "components": [ { "$type": "Speaker" } ] },
        { "name": "Sun", "components": [ { "$type": "Speaker" } ] },
        { "name": "Cat", "components": [ { "$type": "Shy" } ] },
        { "name": "Dog", "components": [ { "$type": "Clumsy" } ] },
        { "name": "Night", "components": [ { "$type": "Switch", "_on": "@Lamp", "_off": "@Sun" } ] } ] })"},
};

// Errors belong to the story too.
class PrintedLog : public LogHandler
{
    void LogFormat(LogType, const ILogContext*, std::string_view format,
                   const std::vector<FormatArgument>& arguments) override
    {
        Print("  log: " + FormatList(format, arguments));
    }

    void LogException(const std::exception_ptr& error, const ILogContext* context) override
    {
        // An exception_ptr can't be looked into, so it is thrown again to reach its text. The
        // context may be null, and then the " in ..." part is left out.
        try
        {
            std::rethrow_exception(error);
        }
        catch (const std::exception& known)
        {
            Print("  log: " + std::string(known.what()) + (context ? " in " + context->Text() : ""));
        }
    }
};

void PrintFrame(const std::string& title)
{
    PrintTitle(title);
    // The step is a fixed number and not measured time, which helps to keep the output the same in
    // every run.
    RunFrame(0.033);
}

}

int main(int count, char** arguments)
{
    // "./scene_demo client" makes the objects of scenes in slices; the callbacks are the same
    SetHeadless(count < 2 || std::string(arguments[1]) != "client");
    // The handler is set before the registrations, so that what they log is printed as well.
    EngineLog::SetHandler(std::make_shared<PrintedLog>());
    RegisterAssetTypes(Types());
    RegisterSceneTypes(Types());
    Types().Add<Speaker>();
    Types().Add<Switch>();
    Types().Add<Shy>();
    Types().Add<Clumsy>();
    Types().Add<Host>();
    Types().Seal();

    StartContent(files);
    InstallSceneSteps();
    // The listeners are added before the first LoadScene, otherwise the boot scene's events would
    // be missing from the output.
    SceneLoaded().Add([](SceneInstance& scene) { Print("  scene " + scene.Name() + " loaded"); });
    SceneUnloaded().Add([](SceneInstance& scene) { Print("  scene " + scene.Name() + " unloaded"); });
    SetStartupHooks(StartupStage::AfterFirstScene, {[] { Print("  hooks after the first scene"); }});

    PrintTitle("the boot scene");
    auto boot = LoadScene(BootScene, SceneMode::Single);
    // Loading moves on with the frames, so they are run until it is done.
    while (!boot.IsDone())
        RunFrame(0.033);

    PrintTitle("copy a template");
    // Waits for the template itself, without running frames, and then copies it; `hut` is the
    // copy, and the template stays as it was.
    auto& hut = Instantiate(*Catalogue::Load<SceneNode>("Hut").WaitForCompletion());
    PrintFrame("its first frame");

    PrintTitle("switch it off and on");
    hut.SetActive(false);
    hut.SetActive(true);
    PrintTitle("switch one behaviour off and on");
    // This touches just the one component on the copy's root, whereas SetActive above switches the
    // whole node.
    hut.FindComponent<Speaker>()->SetEnabled(false);
    hut.FindComponent<Speaker>()->SetEnabled(true);
    // The node goes away in the frame below, so `hut` must not be used after that.
    Destroy(hut);
    PrintFrame("destroy it at the end of a frame");

    // The false holds both scenes back once they are loaded; they take effect only with
    // ActivateScene below.
    auto map = LoadScene("Scenes/Map", SceneMode::Single, false);
    auto hud = LoadScene("Scenes/Hud", SceneMode::Additive, false);
    // a client takes several frames for it
    isQuiet = true;
    // Both must be done, because the result of each is used right after.
    while (!map.IsDone() || !hud.IsDone())
        RunFrame(0.033);
    isQuiet = false;
    PrintTitle("two scenes are loaded and wait");
    ActivateScene(map.Result());
    ActivateScene(hud.Result());
    PrintFrame("activate them");
    UnloadScene(map.Result());
    PrintFrame("remove the map");

    PrintTitle("quit");
    RequestQuit();
    // The request to quit is already pending when the loop starts, so the loop is there to wind
    // things down, and its result becomes the exit code.
    return RunLoop();
}
