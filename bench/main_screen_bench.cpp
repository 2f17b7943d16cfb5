// What the main screen costs at 1920 x 1080 with a squad of three: the real client on canned answers.
//
// It sets states and counts what no interface tells, so it is compiled without access control.

#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "bench/allocations.h"
#include "bench/staged_client.h"
#include "bench/stopped_clock.h"
#include "client/presentation/equipment/mannequin.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "config/items/items_config.h"
#include "core/bus/message_pub_sub.h"
#include "engine/assets/living_objects.h"
#include "engine/render/material.h"
#include "engine/render/render_statistics.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "meta/profile/profile_messages.h"
#include "meta/states/inventory_state.h"
#include "meta/states/player_profile_state.h"
#include "meta/states/squad_state.h"
#include "net/meta/http/i_http_client.h"
#include "screens/main/widgets/page_turner.h"
#include "tests/support/own_folders.h"
#include "ui/modals/modal_manager.h"
#include "ui/navigation/go_back_event_trigger.h"

#include <map>

namespace
{

using namespace Lib::Engine;
using namespace App::Client::Battle::Views::Equipment::Attachment;
using namespace App::Client::Meta;
using App::Client::ClientApp;
using Lib::Basis::MessagePubSub;
using PlayerType = Mechanic::Battle::Model::BattleViewType::PlayerType;

StagedClient client(1.0 / 30);
bool allHold = true;

void Bar(const std::string& what, double figure, double limit, const char* unit = "")
{
    allHold &= PrintBar(what.c_str(), figure, limit, unit);
}

void RunFrames(int count)
{
    for (int frame = 0; frame < count; ++frame)
        client.Frame();
}

template <class TState>
auto& StateOf()
{
    using Owned = Lib::Basis::ReactiveProperty<std::shared_ptr<TState>>;
    return const_cast<Owned&>(dynamic_cast<const Owned&>(MetaFacade::Current().GetStateProperty<TState>()));
}

std::vector<Mannequin*> Figures()
{
    std::vector<Mannequin*> figures;
    FindAll(figures);
    return figures;
}

double CountDressingFigures()
{
    return double(std::ranges::count_if(
        Figures(), [](auto* figure) { return figure->AttachmentLoadingState() != ContentLoadingState::None; }));
}

void Rest()
{
    LeaveOutDrawing(true);
    RunFrames(150);
    while (CountDressingFigures() > 0)
        RunFrames(1);
    LeaveOutDrawing(false);
    RunFrames(5);
}

void GatherSquad()
{
    using Mechanic::Meta::Models::InventoryItem;
    auto& config = Mechanic::Meta::CurrentConfig();
    const auto item = [&](const char* id) {
        return InventoryItem::FromConfig(*config.Items->GetItemConfigByMetaUid(id), 1);
    };

    const auto squad = std::make_shared<States::SquadState>();
    squad->Capacity = 3;
    for (auto* playerClass : {"melee", "mage", "range"})
    {
        auto& member = squad->Members.emplace_back();
        member.Uuid = squad->Members.size() == 1 ? ClientApp::Instance().ProfileGuid() : Guid::New();
        member.StatusInSquad = Mechanic::Friends::Model::SquadStatus::NotReady;
        member.MetaData = {playerClass, squad->Members.size() == 2 ? PlayerType::PlayerFemale : PlayerType::PlayerMale};
        member.EquippedClassConfig = config.Classes->GetPlayerClassByMetaUid(playerClass);
        member.Equipment = {item("winged_cuirass"), item("winged_helmet"), item("winged_greaves"), {}};
    }
    squad->SquadStatus = Mechanic::Friends::Model::SquadStatus::NotReady;
    StateOf<States::SquadState>().SetValue(squad);
    Rest();
    Bar("figures that are missing of a squad of three", 3 - double(Figures().size()), 0);
}

struct AnswerCounter final : Api::IResponseListener
{
    int Count = 0;

    void HandleServerEvent(const std::shared_ptr<const Lib::Net::Http::ServerResponseBase>&) override { ++Count; }
    void HandleConnectionUpdate() override {}
};

void MeasureIdleFrames()
{
    AnswerCounter answers;
    MetaFacade::Current()._connection.Client->AddListener(answers);
    const auto layouts = CurrentCanvasStatistics().Layouts;

    // telemetry reports the frames now and then: the quietest of some stretches counts
    LeaveOutDrawing(true);
    std::size_t allocations = SIZE_MAX;
    for (int stretch = 0; stretch < 4; ++stretch)
    {
        const auto before = ThreadAllocationCount;
        for (int frame = 0; frame < 1000; ++frame)
            RunFrame(1.0 / 60);
        allocations = std::min(allocations, ThreadAllocationCount - before);
    }
    LeaveOutDrawing(false);
    Bar("1,000 idle frames: allocations", double(allocations), 0);
    Bar("the same: layouts", double(CurrentCanvasStatistics().Layouts - layouts), 0);
    Bar("the same: HTTP requests", answers.Count, 0);

    RunFrames(5);
    Bar("allocations of a drawn idle frame", client.Frame().Allocations, 0);
    Bar("draw calls of the canvas", CurrentCanvasStatistics().Draws, 40);
    Bar("its filled area", CurrentCanvasStatistics().FilledScreens, 1.5, "screens");
}

void MeasureEqualInventory()
{
    auto& state = StateOf<States::InventoryState>();
    auto& inventory = state.Value()->Inventory;
    inventory = std::make_shared<Mechanic::Inventory::Model::MetaInventory>(*inventory);
    state.Fire();
    Bar("an equal inventory arrives: figures with attachment requests", CountDressingFigures(), 0);
}

std::map<std::string, double> CensusAfter(int routeChanges, int genderChanges)
{
    using namespace Routes;
    const RoutePtr routes[] = {std::make_shared<MetaInventoryRoute>(), std::make_shared<MetaStoreRoute>(),
                               std::make_shared<MetaProfileRoute>(), std::make_shared<MetaSettingsRoute>(),
                               std::make_shared<MetaMainRoute>()};
    LeaveOutDrawing(true);
    for (int i = 0; i < routeChanges; ++i)
    {
        MetaFacade::Current().Router.GoTo(routes[i % std::size(routes)]);
        RunFrames(10);
        UI::ModalWindows::ModalManager::Instance().HideAll();
    }

    // it ends on the gender that it began with
    const auto own = StateOf<States::PlayerProfileState>().Value()->Profile->PlayerType;
    const auto other = own == PlayerType::PlayerMale ? PlayerType::PlayerFemale : PlayerType::PlayerMale;
    for (int i = 0; i < genderChanges; ++i)
        for (auto gender : {other, own})
        {
            MessagePubSub::Instance().Publish<Mechanic::Profile::Messages::SetMetaProfileGenderMessage>({gender});
            RunFrames(10);
        }
    Rest();

    std::map<std::string, double> counts{{"textures", CurrentRenderStatistics().Textures}};
    for (auto* object : LivingObjects())
    {
        counts["nodes"] += dynamic_cast<SceneNode*>(object) != nullptr;
        counts["materials"] += dynamic_cast<Material*>(object) != nullptr;
    }
    // the events of all types of messages are laid out alike
    for (auto& [type, event] : MessagePubSub::Instance()._notifiers)
        counts["subscribers"] += static_cast<const EventList<>*>(event.get())->Count();
    counts["subscribers"] += StateOf<States::InventoryState>()._event.Count() +
                             StateOf<States::PlayerProfileState>()._event.Count() +
                             StateOf<States::SquadState>()._event.Count() +
                             double(MetaFacade::Current().Router._currentRoute._listeners->Current()->size());
    return counts;
}

void MeasureGrowth()
{
    const auto few = CensusAfter(5, 5);
    for (auto& [name, count] : CensusAfter(200, 50))
        Bar(Format("{0} after 200 routes and 50 genders, more or fewer than the {1} after 5", name, few.at(name)),
            std::abs(count - few.at(name)), 0);
}

// the median of the processor's seconds, on all cores
double FrameSeconds()
{
    RunFrames(30);
    std::vector<double> frames(41);
    std::ranges::generate(frames, [] { return client.Frame().Processor; });
    std::ranges::sort(frames);
    return frames[frames.size() / 2];
}

void MeasureAgainstBattle()
{
    const double menu = FrameSeconds();
    const auto stage = client.OpenStage({});
    const double battle = FrameSeconds();
    std::printf("processor time of a frame: %.1f ms in the menus, %.1f ms in a quiet battle\n", menu * 1000,
                battle * 1000);
    Bar("frame time against a battle's of the same tier", menu / battle, 1, "times");
    client.LeaveBattle();
}

}

int main()
{
    const OwnFolders folders;
    client.Start([] { return double(ThreadAllocationCount); });
    Screen::Width = 1920;
    Screen::Height = 1080;
    Rest();
    UI::Navigation::GoBackEventTrigger::Instance().TriggerGoBack(); // closes the banner of the first offer
    StopWallClock();
    FindFirst<Views::PageTurner>()->SetEnabled(false); // a page that turns is no rest

    GatherSquad();
    MeasureIdleFrames();
    MeasureEqualInventory();
    MeasureGrowth();
    MeasureAgainstBattle();
    StagedClient::Quit();
    return allHold ? 0 : 1;
}
