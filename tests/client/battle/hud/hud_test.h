#pragma once

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/world/world_extensions.h"
#include "client/battle/hud/controls/consumable_button.h"
#include "client/battle/hud/controls/joystick_ability_button.h"
#include "client/battle/hud/hud_systems.h"
#include "client/battle/hud/widgets/inventory_view.h"
#include "client/battle/input/commands_system.h"
#include "client/battle/input/pc_input_controller.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_config.h"
#include "config/abilities/weapon_config.h"
#include "engine/assets/catalogue.h"
#include "engine/device/screen.h"
#include "engine/ecs/world.h"
#include "engine/ecs/world_loop.h"
#include "engine/input/input.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/copying.h"
#include "engine/scene/node_paths.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/controls/pointers.h"
#include "tests/support/client_test.h"
#include "tests/support/rehearsal/named_configs.h"
#include "tests/support/shown_screen.h"

namespace Hud
{

using namespace Lib::Engine;
using namespace App::Client::Battle;
using namespace App::Client::Battle::Views;
using namespace Mechanic::Battle::Impl::Shared::Component::Inventory;
using Mechanic::Battle::Impl::Client::System::CommandsSystem;
using Mechanic::Battle::Impl::Shared::Component::Snapshot::TagMainPlayer;
using Mechanic::Battle::Impl::Shared::Component::Stats::InRealWorld;
using Rehearsal::ConfigNamed;

// The game's own HUD in a world that has only its systems. No test may log an error.
class HudTest : public ClientTest
{
protected:
    static constexpr double FrameSeconds = 1.0 / 60;

    explicit HudTest(Changes changes = {}) : ClientTest(std::move(changes))
    {
        EXPECT_TRUE(LoadGameConfigs());
        SpeakLanguage("English");
        Screen::Width = 1920, Screen::Height = 1080;
    }

    ~HudTest() override
    {
        DestroyAllScenes();
        World.reset();
        for (auto& line : Log.Lines())
            EXPECT_TRUE(line.starts_with("Log: ") || line.starts_with("Warning: ")) << line;
    }

    static SceneNode& Make(const std::string& address, SceneNode* parent = nullptr)
    {
        auto load = Catalogue::Load<SceneNode>(address);
        load.WaitForCompletion();
        return Instantiate(*load.Result(), parent);
    }

    // A new scene and world, with nothing of those before.
    void OpenEmptyBattle()
    {
        Input::Reset();
        Pointers::Start();
        ActivateSceneNow(MakeScene("Battle", SceneMode::Single));
        World.reset();

        World = std::make_unique<ECS::World>("ClientWorld");
        CreateEntityNull(*World);
        ECS::World::SetDefault(World.get());
        Commands = &World->AddSystem<CommandsSystem>(false);
        Mechanic::Battle::Impl::Client::System::AddHudSystems(*World);
        SortAllSystemAndAddTime(*World);
        AddWorldToPlayerLoop(*World);
    }

    // a barbarian with a short sword and a potion
    static Mechanic::Battle::BattleInventoryData Loadout()
    {
        Mechanic::Battle::BattleInventoryData data;
        data.Cards.emplace();
        data.Consumables.emplace();
        data.EquippedItems.SelectedPrimaryWeapon = true;
        data.EquippedItems.WeaponPrimary.ItemConfig = IdOf<Configs::AWearableMetaItemConfig>("ShortSword");
        for (auto* name : {"Whirlwind", "StunStrike", "Wrath", "Dash"})
            data.Cards->push_back({IdOf<Configs::CardConfig>(name)});
        data.Consumables->emplace_back(ConfigNamed<Configs::ConsumableConfig>("HealthPotion").ConsumableFamily,
                                       IdOf<Configs::ConsumableConfig>("HealthPotion"), 1);
        return data;
    }

    void ShowHud()
    {
        Root = &Make("Battle/Hud/Hud");
        Hand(Loadout());
        Run(2);
    }

    void OpenBattle()
    {
        OpenEmptyBattle();
        ShowHud();
        Receive(TagMainPlayer{}, InRealWorld{});
        Run();
    }

    // as the battle's scope does
    void Hand(const Mechanic::Battle::BattleInventoryData& data)
    {
        const auto state = std::make_shared<State::BattleInventoryState>(data);
        std::vector<AView<InventoryViewModel>*> views;
        Root->FindComponentsBelow(views);
        for (auto* view : views)
            view->ViewModel().ApplyState(state);
    }

    // One frame with an entity of the server's data.
    template <class... T>
    void Receive(const T&... components)
    {
        auto& entities = World->EntityManager();
        const auto entity = entities.CreateEntity();
        entities.Add(entity, Mechanic::Battle::Impl::Client::Component::TagDataFromServer{});
        (entities.Add(entity, components), ...);
        Run();
        entities.DestroyEntity(entity);
    }

    static void Run(int frames = 1)
    {
        for (int i = 0; i < frames; ++i)
            RunFrame(FrameSeconds);
    }

    static void RunSeconds(double seconds) { Run(static_cast<int>(std::lround(seconds / FrameSeconds))); }

    template <class T>
    static Resources::ResourceId<T> IdOf(const std::string& name)
    {
        return Resources::ResourceId<T>::GetId(&ConfigNamed<T>(name));
    }

    // The first of that name, active or not. Each step of the path may skip levels.
    static SceneNode& Find(const SceneNode& root, std::string_view path)
    {
        auto* node = const_cast<SceneNode*>(&root);
        for (auto step : std::views::split(path, '/'))
            if (!VisitNodes(*node, true, [&](const SceneNode& below) {
                    return below.Name() == std::string_view(step) && (node = const_cast<SceneNode*>(&below));
                }))
                throw ArgumentError(std::string(path));
        return *node;
    }

    SceneNode& Find(std::string_view path) const { return Find(*Root, path); }

    template <class T>
    T& Get(std::string_view path) const
    {
        return *Find(path).FindComponent<T>();
    }

    Vector2 CentreOf(std::string_view path) const
    {
        const auto corners = FindRect(Find(path))->WorldCorners();
        return Vector2(corners[0] + corners[2]) / 2.0f;
    }

    std::unique_ptr<ECS::World> World;
    CommandsSystem* Commands = nullptr;
    Ref<SceneNode> Root;
};

}
