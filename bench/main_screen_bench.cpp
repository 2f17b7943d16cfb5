// What the main screen costs with a squad of three: the menus on canned answers.

#include "app/meta/meta_routes.h"
#include "bench/staged_menus.h"
#include "bench/stopped_clock.h"
#include "client/presentation/equipment/mannequin.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "config/items/items_config.h"
#include "engine/ui/canvas/canvas_statistics.h"
#include "meta/profile/profile_messages.h"
#include "meta/states/inventory_state.h"
#include "meta/states/player_profile_state.h"
#include "meta/states/squad_state.h"
#include "net/meta/http/i_http_client.h"
#include "screens/main/widgets/page_turner.h"
#include "screens/social/squads/squad_invite_presenter.h"
#include "ui/modals/modal_manager.h"

namespace
{

using namespace StagedMenus;
using namespace App::Client::Battle::Views::Equipment::Attachment;
using App::Client::ClientApp;
using PlayerType = Mechanic::Battle::Model::BattleViewType::PlayerType;

// Puts a squad of three on the main screen and measures what the screen costs at rest, when an
// equal inventory arrives, after many changes of route and gender, and per drawn frame. States are
// changed straight in the facade's properties, which this accessor makes writable, so no server
// takes part. Rest brings the figures to a state without pending attachments, on which the later
// counts rely. The steps build on each other: the squad stays in place for all that follows it.
template <class TState>
auto& StateOf()
{
    using Owned = Lib::Basis::ReactiveProperty<std::shared_ptr<TState>>;
    // The cast to a reference throws std::bad_cast when the property is of another type, rather
    // than giving a null to write through.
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
    // The loop below would end at once if no figure had begun to load yet, so some frames run
    // first. Drawing is left out, as nothing is measured here.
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
    // The id must exist in the config, as the result of the lookup is dereferenced unchecked.
    const auto item = [&](const char* id) {
        return InventoryItem::FromConfig(*config.Items->GetItemConfigByMetaUid(id), 1);
    };

    const auto squad = std::make_shared<States::SquadState>();
    squad->Capacity = 3;
    for (auto* playerClass : {"melee", "mage", "range"})
    {
        auto& member = squad->Members.emplace_back();
        // The member is in the list already, so the size is its number from 1. The first gets the
        // player's own guid and the others new ones; the second is the female: melee male, mage
        // female, range male.
        member.Uuid = squad->Members.size() == 1 ? ClientApp::Instance().ProfileGuid() : Guid::New();
        member.StatusInSquad = Mechanic::Friends::Model::SquadStatus::NotReady;
        member.MetaData = {playerClass, squad->Members.size() == 2 ? PlayerType::PlayerFemale : PlayerType::PlayerMale};
        member.EquippedClassConfig = config.Classes->GetPlayerClassByMetaUid(playerClass);
        member.Equipment = {item("winged_cuirass"), item("winged_helmet"), item("winged_greaves"), {}};
    }
    squad->SquadStatus = Mechanic::Friends::Model::SquadStatus::NotReady;
    StateOf<States::SquadState>().SetValue(squad);
    Rest();
    // Two figures would give 1. The count is right only after Rest, when the screen has had frames
    // to take in the new squad.
    Bar("figures that are missing of a squad of three", 3 - double(Figures().size()), 0);
}

// Counts each server event that reaches the listener, which stands for the requests made. Changes
// of the connection don't count.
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
    // Layouts and answers are counted over all four stretches, so 4,000 frames, while the
    // allocations are those of one stretch.
    const auto layouts = CurrentCanvasStatistics().Layouts;

    // telemetry reports the frames now and then: the quietest of some stretches counts
    LeaveOutDrawing(true);
    // The largest value, so that the first stretch replaces it. Stretches with 12, 0, 7 and 3
    // allocations would give 0.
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

    // Drawing has just been turned on again. The figures below describe drawn frames, so a few
    // must pass first.
    RunFrames(5);
    Bar("allocations of a drawn idle frame", client.Frame().Allocations, 0);
    Bar("draw calls of the canvas", CurrentCanvasStatistics().Draws, 40);
    Bar("its filled area", CurrentCanvasStatistics().FilledScreens, 1.5, "screens");
}

void MeasureEqualInventory()
{
    auto& state = StateOf<States::InventoryState>();
    auto& inventory = state.Value()->Inventory;
    // A new object with the same content. The reference writes into the state's value in place,
    // which tells no subscriber, hence the Fire below.
    inventory = std::make_shared<Mechanic::Inventory::Model::MetaInventory>(*inventory);
    state.Fire();
    // No frame runs between the event and this count, so a request made in answer to the event is
    // still seen here.
    Bar("an equal inventory arrives: figures with attachment requests", CountDressingFigures(), 0);
}

std::map<std::string, double> CensusAfter(int routeChanges, int genderChanges)
{
    using namespace Routes;
    // The main route is last. Both callers pass a multiple of five, 5 and 200, so each census is
    // taken on the main screen; another number would end on another screen and spoil the
    // comparison.
    const RoutePtr routes[] = {std::make_shared<MetaInventoryRoute>(), std::make_shared<MetaStoreRoute>(),
                               std::make_shared<MetaProfileRoute>(), std::make_shared<MetaSettingsRoute>(),
                               std::make_shared<MetaMainRoute>()};
    LeaveOutDrawing(true);
    for (int i = 0; i < routeChanges; ++i)
    {
        MetaFacade::Current().Router.GoTo(routes[i % std::size(routes)]);
        RunFrames(10);
        // Closes whatever modals the route has opened, so that they don't pile up and enter the
        // census.
        UI::ModalWindows::ModalManager::Instance().HideAll();
    }

    // it ends on the gender that it began with
    const auto own = StateOf<States::PlayerProfileState>().Value()->Profile->PlayerType;
    const auto other = own == PlayerType::PlayerMale ? PlayerType::PlayerFemale : PlayerType::PlayerMale;
    // Each round publishes two messages, the other gender and then the own one: 5 rounds are 10
    // changes of the figure.
    for (int i = 0; i < genderChanges; ++i)
        for (auto gender : {other, own})
        {
            MessagePubSub::Instance().Publish<Mechanic::Profile::Messages::SetMetaProfileGenderMessage>({gender});
            RunFrames(10);
        }
    Rest();

    auto counts = Census();
    // Adds the listeners of these states and of the current route to those that the census may
    // have counted under this name; without such an entry the sum starts at 0.
    counts["subscribers"] += StateOf<States::InventoryState>()._event.Count() +
                             StateOf<States::PlayerProfileState>()._event.Count() +
                             StateOf<States::SquadState>()._event.Count() +
                             double(MetaFacade::Current().Router._currentRoute._listeners->Current()->size());
    return counts;
}

void MeasureGrowth()
{
    // The first run brings in what is loaded once and kept, so that only further growth shows up.
    // The second goes on from there in the same process.
    const auto few = CensusAfter(5, 5);
    for (auto& [name, count] : CensusAfter(200, 50))
        Bar(Format("{0} after 200 routes and 50 genders, more or fewer than the {1} after 5", name, few.at(name)),
            std::abs(count - few.at(name)), 0);
}

void Measure()
{
    // The menus must have come to rest before the key is pressed, so that the banner is there to
    // take it.
    Rest();
    PressBackKey(); // closes the banner of the first offer
    StopWallClock();
    // These two would act by themselves and add work to frames that are meant to be idle. Both
    // must be on the screen by now, as the pointers aren't checked.
    FindFirst<Views::PageTurner>()->SetEnabled(false);                   // a page that turns is no rest
    FindFirst<Views::Squads::SquadInvitePresenter>()->SetEnabled(false); // nor a request every few seconds

    GatherSquad();
    MeasureIdleFrames();
    MeasureEqualInventory();
    MeasureGrowth();
    RunFrames(FramesPerSecond);
    MeasureFrameTime("the main screen", 4 * FramesPerSecond, 0.1);
}

}

int main() { return MeasureMenus(Measure); }
