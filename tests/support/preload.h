/*
 * Sets up content from strings held in memory, so that a test needs no files on disk. The
 * constructor restarts the loop, starts the content and waits until it is loaded; the destructor
 * takes it all down through End. AddTypes registers the types that the content is read with.
 */
#pragma once

#include "config/register_types.h"
#include "config/resources/resource_provider.h"
#include "config/static_init.h"
#include "core/register_types.h"
#include "engine/assets/register_types.h"
#include "engine/audio/register_types.h"
#include "engine/device/register_types.h"
#include "engine/loop/frame_loop.h"
#include "engine/net/register_types.h"
#include "engine/physics2d/register_types.h"
#include "engine/render/register_types.h"
#include "engine/scene/register_types.h"
#include "engine/scene/start_content.h"
#include "engine/tween/register_types.h"
#include "engine/ui/register_types.h"
#include "engine_support/register_types.h"

#include <map>
#include <string>
#include <utility>

// Preloads files for the length of a test, given by their paths in content/Preloaded.
class Preload
{
public:
    // those of all modules that configs are made of, and the test's own
    template <class... Types>
    static void AddTypes()
    {
        auto& types = Lib::Engine::Types();
        RegisterAssetTypes(types);
        RegisterSceneTypes(types);
        RegisterTweenTypes(types);
        RegisterNetTypes(types);
        RegisterPhysicsTypes(types);
        RegisterRenderTypes(types);
        RegisterAudioTypes(types);
        RegisterDeviceTypes(types);
        RegisterUiTypes(types);
        Lib::RegisterCoreTypes(types);
        RegisterEngineSupportTypes(types);
        Mechanic::RegisterConfigTypes(types);
        (types.Add<Types>(), ...);
        // Comes last, after the test's own types have been added.
        types.Seal();
    }

    explicit Preload(const std::map<std::string, std::string>& files)
    {
        // The catalogue gives the folder its label, and each file of the test goes below that
        // folder: "A.json" becomes "Preloaded/A.json". So a test can't replace these two entries
        // by accident.
        std::map<std::string, std::string> content{
            {"catalogue.json", R"([{ "folder": "Preloaded", "labels": ["Preloaded"] }])"},
            {"Project.asset", R"({ "$type": "ProjectSettings", "Layers": ["Default"] })"}};
        for (auto& [path, text] : files)
            content["Preloaded/" + path] = text;
        Lib::Engine::ResetLoop();
        Lib::Engine::StartContent(std::move(content));
        // Blocks, so the resources can be used as soon as the constructor returns.
        Resources().LoadOperation()->OperationHandle().WaitForCompletion();
    }

    ~Preload() { End(); }

    // Also for tests that load the game's own content.
    static void End()
    {
        Mechanic::StaticInitConfigs();
        // The provider is let go before the content under it stops.
        Lib::Engine::Resources::ResourceProvider::SetInstance(nullptr);
        Lib::Engine::StopContent();
    }

    // A copy would end the content a second time.
    Preload(const Preload&) = delete;
    Preload& operator=(const Preload&) = delete;

    static Lib::Engine::Resources::ResourceProvider& Resources()
    {
        return Lib::Engine::Resources::ResourceProvider::Instance();
    }
};
