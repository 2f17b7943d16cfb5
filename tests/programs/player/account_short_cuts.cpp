/*
 * Compares what the client holds with what the meta server says of the same account, and offers
 * short cuts that act on the server past the screens. The functions that return an Action first
 * take their words, and the Action does the work later, when it gets the Player. The checks ask
 * the server through an OtherDevice, read the client's state from the MetaFacade and return an
 * Obstacle, which is empty when both agree and otherwise tells the difference. WaitUntil repeats
 * such a check, as the two sides may agree only after a while. StandInForMatch instead takes the
 * part of a battle server and leads the client back to new menus.
 */
#include "tests/programs/player/account_short_cuts.h"

#include "app/client/client_app.h"
#include "app/client/client_environment.h"
#include "app/login/facade_builder.h"
#include "app/meta/meta_facade.h"
#include "battle/foundation/model/battle_player_finish_data.h"
#include "config/app_settings/build_tag.h"
#include "config/classes/player_class_config.h"
#include "config/items/item_color_config.h"
#include "meta/inventory/player_inventory_extensions.h"
#include "meta/matching/matching_messages.h"
#include "meta/states/battle_pass_state.h"
#include "meta/states/currency_state.h"
#include "meta/states/inventory_state.h"
#include "meta/states/league_state.h"
#include "meta/states/store_state.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/battle_api.h"
#include "net/meta/protocol/battle_pass_api.h"
#include "net/meta/protocol/fleet_api.h"
#include "net/meta/protocol/inventory_api.h"
#include "net/meta/protocol/league_api.h"
#include "net/meta/protocol/micro_league_api.h"
#include "net/meta/protocol/store_api.h"
#include "screens/meta_access.h"
#include "telemetry/client/micro_league_state.h"
#include "tests/programs/player/menu_short_cuts.h"
#include "tests/programs/player/other_device.h"
#include "tests/programs/player/squad_short_cuts.h"
#include "tests/programs/player/target.h"

namespace Walks
{

using namespace Lib::Engine;
using namespace Mechanic::Meta;
using namespace Mechanic::Inventory::Model;

namespace
{

// What the server books for the account, in the client's own types where the two have to be
// compared. It comes from several requests, so a change between them can leave the parts out of
// step until the next try.
struct Belongings
{
    MetaInventory Inventory;
    Models::PlayerCurrencies Money;
    std::vector<Models::LeagueInfoResult> Ladders;
    std::vector<Mechanic::Store::Model::OfferData> Offers;
};

Belongings AskForBelongings(const OtherDevice& device)
{
    const auto owned = device.Ask<Models::PlayerInventoryResult>(Calls::InventoryRequest());
    // The server sends the worn things apart from the inventory. They are put into it here, so
    // that UnlessClientHolds can compare both inventories by the same means. The braces run the
    // requests in the order of the fields.
    return {ToMetaInventory(owned.Inventory).WithEquipment(Calls::RequestBody::EquipmentUpdate::From(owned.Equipment)),
            device.Ask<Models::PlayerCurrencies>(Calls::CurrencyRequest()),
            device.Ask<std::vector<Models::LeagueInfoResult>>(Calls::LeagueInfoRequest()),
            device.Ask<std::vector<Mechanic::Store::Model::OfferData>>(Calls::OfferListRequest())};
}

// Returns the first difference that it finds, so a later one shows only when the earlier ones are
// gone.
Obstacle UnlessClientHolds(const Belongings& held)
{
    using namespace App::Client::Meta;
    auto* menus = MetaFacade::Find();
    const auto own = menus ? menus->GetStateProperty<States::InventoryState>().Value()->Inventory : nullptr;
    // This covers absent menus as well, so the lines below may use the menus without another test.
    if (!own)
        return "the client has no inventory";

    const auto& money = menus->GetStateProperty<States::CurrencyState>().Value()->PlayerCurrencies;
    if (money.SoftCurrency != held.Money.SoftCurrency || money.HardCurrency != held.Money.HardCurrency)
        return Format("the client holds {0} gold and {1} crystals, the server {2} and {3}", money.SoftCurrency,
                      money.HardCurrency, held.Money.SoftCurrency, held.Money.HardCurrency);
    if (money.CurrenciesData.LootPoints != held.Money.CurrenciesData.LootPoints)
        return Format("the client holds {0} loot points, the server {1}", money.CurrenciesData.LootPoints,
                      held.Money.CurrenciesData.LootPoints);

    // Goes by the server's ladders: one that the client lacks is a difference, one that only the
    // client has goes unnoticed. Of the gifts only the number is compared.
    for (auto& ladder : held.Ladders)
        if (auto* seen =
                menus->GetStateProperty<States::LeagueState>().Value()->PlayerClassToState.Find(ladder.PlayerClass);
            !seen || seen->CurrentPoints != ladder.Points ||
            seen->RewardReceived.size() != ladder.RewardsReceived.size())
            return Format("the client holds other points or gifts of the ladder \"{0}\"", ladder.PlayerClass);

    // after a refusal the client hides an offer that the server still makes
    using enum Mechanic::Store::Model::OfferStatus;
    std::vector<Guid> offered;
    // Set when one of the client's offers, whatever its status, has run out by now. Its list is
    // then out of date by nature, and the offers are not compared at all.
    bool isNewDay = false; // the client hears of its offers when it asks again
    for (auto& offer : menus->GetStateProperty<States::OffersState>().Value()->Offers.GetOffers())
    {
        // Only offers in these two states count as made. Those in any other state are left out
        // before the comparison with the server's list.
        if (offer->Status == New || offer->Status == Error)
            offered.push_back(offer->OfferId);
        isNewDay |= offer->ExpireAt() <= DateTimeOffset::UtcNow();
    }
    // The order counts too: the same offers in another order are a difference. The text gives only
    // the numbers, which may then be equal.
    if (!isNewDay && !std::ranges::equal(offered, held.Offers, {}, {}, &Mechanic::Store::Model::OfferData::Uuid))
        return Format("the client holds {0} offers, and the server makes {1}", offered.size(), held.Offers.size());

    auto& other = held.Inventory;
    // Each of these picks the fields that must agree, and serves for both sides. A field that
    // isn't named here may differ without notice.
    auto item = [](auto& it) { return std::tuple(it.Id, it.Config, it.Level, it.Experience, it.Color, it.Model); };
    auto playerClass = [](auto& it) { return std::tuple(it.Id, it.Config, it.Level, it.Tokens); };
    auto color = [](auto& it) { return std::pair(it.Config, it.Amount); };
    auto model = [](auto& it) { return it.Config; };
    // All five comparisons are made before the loop looks at the first, and the loop then names
    // the first that failed. Items, classes, colors and models have to come in the same order on
    // both sides.
    for (auto [name, isSame] : {
             std::pair{"items", std::ranges::equal(own->Items.Available(), other.Items.Available(), {}, item, item)},
             {"classes",
              std::ranges::equal(own->Classes.Available(), other.Classes.Available(), {}, playerClass, playerClass)},
             {"colors", std::ranges::equal(own->Colors, other.Colors, {}, color, color)},
             {"models", std::ranges::equal(own->Models, other.Models, {}, model, model)},
             {"worn things", FromInventory(*own) == FromInventory(other)},
         })
        if (!isSame)
            return Format("the client holds other {0} than the server", name);
    return {};
}

using Figure = std::function<std::int64_t(const Belongings&)>;

// The uid is taken from the words at once, and the class is looked up only when the server has
// answered. A class that the account lacks is a failure and doesn't count as 0, unlike a missing
// color in ReadFigure.
Figure OfClass(Words& words, std::int64_t (*read)(const MetaInventoryPlayerClass&))
{
    return [read, uid = words.Word("a class's uid")](const Belongings& held) {
        for (auto& owned : held.Inventory.Classes.Available())
            if (owned.MetaUid() == uid)
                return read(owned);
        Fail("the account has no class " + uid);
    };
}

// Takes the name of a figure, and the id or uid that some of them need, and returns a function
// that reads it from the server's answer. What follows in the words is left for the target.
Figure ReadFigure(Words& words)
{
    if (words.Take("gold"))
        return [](auto& held) { return held.Money.SoftCurrency; };
    if (words.Take("crystals"))
        return [](auto& held) { return held.Money.HardCurrency; };
    if (words.Take("loot_points"))
        return [](auto& held) { return held.Money.CurrenciesData.LootPoints; };
    if (words.Take("points"))
        return [](auto& held) {
            // Without such a ladder the account has 0 points, which is no failure.
            const auto overall = std::ranges::find(held.Ladders, "", &Models::LeagueInfoResult::PlayerClass);
            return overall == held.Ladders.end() ? 0 : overall->Points;
        };
    // The limits are those of 32 bits, so the cast loses nothing.
    if (words.Take("level"))
        return [id = std::uint32_t(words.Number("an item's id", 0, UINT32_MAX))](auto& held) {
            return held.Inventory.Items.GetById(id).Level;
        };
    if (words.Take("color"))
        return [uid = words.Word("a color's uid")](const Belongings& held) -> std::int64_t {
            for (auto& stack : held.Inventory.Colors)
                if (stack.Config->MetaUid == uid)
                    return stack.Amount;
            // A color without a stack counts as an amount of 0, so a walk can expect it before the
            // player owns any.
            return 0;
        };
    if (words.Take("class_level"))
        return OfClass(words, [](auto& owned) -> std::int64_t { return owned.Level; });
    if (words.Take("tokens"))
        return OfClass(words, [](auto& owned) -> std::int64_t { return owned.Tokens; });
    throw FormatError("expected gold, crystals, loot_points, points, level, color, class_level or tokens");
}

Obstacle UnlessClientHoldsPass(const Models::BattlePassViewResult& held)
{
    using namespace App::Client::Meta;
    auto* menus = MetaFacade::Find();
    if (!menus)
        return "the client is not in the menus";
    const auto own = menus->GetStateProperty<States::BattlePassState>().Value();
    // Either difference gives this text. When both numbers in it are equal, it is the premium that
    // differs.
    if (own->Points != held.Points || own->HasPremium != held.IsPremiumEnabled)
        return Format("the client holds {0} points of the pass, the server {1}", own->Points, held.Points);
    // The rewards may have been taken in any order, so only their set and number count. The tasks
    // below have to match in order.
    if (!std::ranges::is_permutation(own->ReceivedRewards, held.Rewards))
        return Format("the client holds {0} rewards of the pass as taken, the server {1}", own->ReceivedRewards.size(),
                      held.Rewards.size());

    auto task = [](auto& it) { return std::tuple(it.SlotMetaUid, it.TaskIndex, it.Current, it.IsClaimed); };
    // The client wraps the server's record of a task in its own, so its side is compared through
    // Data.
    if (!std::ranges::equal(own->Tasks, held.Tasks, {}, [&](auto& it) { return task(it.Data); }, task))
        return "the client holds other tasks than the server";
    return {};
}

Obstacle UnlessClientHoldsBoard(const Models::LeaderboardInfoResult& held)
{
    using namespace App::Client::Meta;
    auto* menus = MetaFacade::Find();
    if (!menus)
        return "the client is not in the menus";
    const auto own = menus->GetStateProperty<States::LeaderboardState>().Value();
    // These two bring a row of the client and a row of the server into the same form of place,
    // points and name. A row of the server may lack a profile, so that is tested before the name
    // is read.
    auto shown = [](auto& row) { return std::tuple(row.Place, row.LeaguePoints, row.Profile.Name); };
    auto booked = [](auto& row) { return std::tuple(row.Place, row.Points, row.Profile ? row.Profile->Name : ""); };
    if (!std::ranges::equal(own->Characters, held.Users, {}, shown, booked))
        return Format("the client holds other rows than the server's {0}", held.Users.size());
    // The server may send no row for the player himself. Then his place isn't checked.
    if (held.CurrentUser && shown(own->Player) != booked(*held.CurrentUser))
        return Format("the client holds place {0} for the player, the server {1}", own->Player.Place,
                      held.CurrentUser->Place);
    return {};
}

// The rivals' points grow with the time, and are the client's own sums in the plain one.
Obstacle UnlessClientHoldsMicroLeague(const OtherDevice& device)
{
    using namespace App::Client;
    auto* menus = Meta::MetaFacade::Find();
    const auto own = menus ? menus->GetStateProperty<Meta::States::MicroLeagueState>().Value() : nullptr;
    if (!own || !own->IsInitiated)
        return "the client knows of no micro-league";

    std::string mine, booked;
    // The switch decides which of two requests is made, and which fields of the client's state
    // mean something. Both ways end in two texts, and one comparison serves for the check and for
    // the message.
    if (ClientApp::Instance().FeatureSwitcher().MicroLeagueWithStagesEnabled())
    {
        const auto held = device.Ask<Models::MicroLeagueDataWithStages>(Calls::MicroLeagueWithStagesViewRequest());
        auto& [league, stage] = own->CurrentMicroLeagueWithStage;
        mine = Format("stage {0} of \"{1}\" with {2} points", stage, league, own->CurrentPoints);
        booked = Format("stage {0} of \"{1}\" with {2} points", held.CurrentStage, held.CurrentLeagueName,
                        held.CurrentPoints);
    }
    else
    {
        // One pattern for both sides, so that the texts can differ only in their values. Of the
        // rivals only the number is compared.
        constexpr auto text = "from {0} points, with {1} rivals, prize taken: {2}";
        const auto held = device.Ask<Models::MicroLeagueData>(Calls::MicroLeagueViewRequest());
        mine = Format(text, own->StartPoints, own->Competitors.size(), own->IsRewardTaken);
        booked = Format(text, held.StartPoints, held.Competitors.size(), held.IsRewardTaken);
    }
    return mine == booked ? "" : Format("the client is in a micro-league {0}, on the server it is {1}", mine, booked);
}

// The look at the screen is new with each call, so a repeated check sees a text that has changed
// in the meantime.
Obstacle UnlessReads(const Target& target, std::int64_t figure)
{
    const Sight sight;
    Obstacle obstacle;
    auto* node = target.FindOnly(sight, obstacle);
    // When no single node fits, FindOnly has put the reason into the obstacle.
    if (!node)
        return obstacle;
    const auto text = sight.TextIn(*node);
    // Only what stands before a slash counts: "120/500" agrees with 120. Without a slash the whole
    // text is taken. It has to be the bare digits, so "1 200" doesn't agree with 1200.
    if (text.substr(0, text.find('/')) == std::to_string(figure))
        return {};
    return Format("it reads \"{0}\", and the server holds {1}", text, figure);
}

}

// Not a part of the plain look: the server tells last season's loot only to whoever asks first.
static Action ExpectHeldPass()
{
    return [](Player& player) {
        const OtherDevice device(player);
        player.WaitUntil(agreementLimit, [&] {
            return UnlessClientHoldsPass(device.Ask<Models::BattlePassViewResult>(Calls::BattlePassViewRequest()));
        });
    };
}

static Action ExpectHeldBoard(Words& words)
{
    // The class is optional, and is read here, before the Action runs, while the words are still
    // at hand.
    return [ladder = words.IsAtEnd() ? "" : words.Word("a class's uid")](Player& player) {
        const OtherDevice device(player);
        player.WaitUntil(agreementLimit, [&] {
            return UnlessClientHoldsBoard(
                device.Ask<Models::LeaderboardInfoResult>(Calls::LeaderboardInfoRequest(ladder)));
        });
    };
}

static Action ExpectHeldMicroLeague()
{
    return [](Player& player) {
        const OtherDevice device(player);
        // The device is handed over and not an answer, because the check itself chooses the
        // request by the client's switch.
        player.WaitUntil(agreementLimit, [&] { return UnlessClientHoldsMicroLeague(device); });
    };
}

// The first word may name a check of its own. Otherwise the belongings are compared as a whole,
// and a figure and a target may follow, as in "gold" and then the place where it is shown.
Action ExpectHeld(Words& words)
{
    if (words.Take("board"))
        return ExpectHeldBoard(words);
    if (words.Take("micro_league"))
        return ExpectHeldMicroLeague();
    if (words.Take("pass"))
        return ExpectHeldPass();
    if (words.Take("contacts"))
        return ExpectContacts();
    if (words.Take("squad"))
        return ExpectSquad();
    if (words.Take("scripts"))
        return ExpectScripts(words);

    const auto figure = words.IsAtEnd() ? Figure() : ReadFigure(words);
    // A figure needs a target, which is read after it because the words are taken in order.
    // Without a figure there is no target, and only the client's state is checked.
    const auto target = figure ? std::optional(Target::Read(words)) : std::nullopt;
    return [=](Player& player) {
        // the server is asked anew each time: a request of the client may still be on its way
        const OtherDevice device(player);
        player.WaitUntil(agreementLimit, [&] {
            const auto held = AskForBelongings(device);
            const auto obstacle = UnlessClientHolds(held);
            // The text on the screen is looked at only when the client's state agrees with the
            // server. So a wrong text points at the screen, and a wrong state is told first.
            return obstacle.empty() && target ? UnlessReads(*target, figure(held)) : obstacle;
        });
    };
}

// Returns the server's raw answers by the path of their request, so that two states of the account
// can be compared as text. Two requests with the same path would overwrite each other.
std::map<std::string, std::string> AskForAccount(Player& player)
{
    const OtherDevice device(player);
    // Asked first because the last request needs the player's uuid. This answer itself isn't part
    // of the result.
    const auto own = device.Ask<Models::AccountInfoResult>(Calls::AccountInfoRequest());

    std::map<std::string, std::string> answers;
    auto ask = [&](const Lib::Net::Http::HttpRequestBase& request) {
        answers[request.RequestPath()] = device.Send(request);
    };
    ask(Calls::InventoryRequest());
    ask(Calls::CurrencyRequest());
    ask(Calls::LeagueInfoRequest());
    ask(Calls::OfferListRequest());
    ask(Calls::PrivateMetaDataRequest());
    ask(Calls::ViewPlayerRequest(own.Uuid)); // his name, looks and dress
    return answers;
}

// Sends a request past the client, which has to learn of the change by other means. The path is
// one word and the body is the rest as written, so the path has to be taken first. The answer is
// dropped.
Action PostElsewhere(Words& words)
{
    const auto path = words.Word("a path");
    return [path, body = words.RemainderAsWritten()](Player& player) {
        OtherDevice(player).Send(HttpMethod::Post, path, body);
    };
}

// Lets the player finish a match that nobody plays: it announces a battle server, queues the
// player, books his place and opens the menus with the result. The steps depend on each other and
// have to stay in this order.
Action StandInForMatch(Words& words)
{
    using Mechanic::Battle::Model::BattlePlayerFinishData;
    using namespace App::Client;
    // Both limits fit into 8 bits, so the casts lose nothing.
    const auto place = std::uint8_t(words.Number("a place", 1, 60)), kills = std::uint8_t(words.Number("kills", 0, 60));
    return [=](Player& player) {
        const OtherDevice server(player, player.Setting.ServerToken);
        // The startup and the presence request have to give the same name and address, as both
        // speak for the same server.
        const std::string name = "stand-in", address = Format("127.0.0.1:{0}", player.Setting.BattlePort());
        server.Send(Calls::ServerStartupRequest({}, App::Settings::BuildTag::GetTag(), name, address));
        App::Client::Meta::Views::PublishMessage<Mechanic::Matching::Messages::EnqueueUserToMatchMessage>();

        std::optional<Models::BattleData> battle;
        // The server is asked again and again until its answer contains a battle. The lines below
        // use the battle without a test and rely on this wait.
        player.WaitUntil(30, [&] {
            battle = server.Ask<Models::ServerPresenceResult>(Calls::ServerPresenceRequest(name, address)).Battle;
            return battle ? "" : "no battle was formed";
        });
        player.Wait(0.3); // for the micro-league that his queueing makes

        // without their services the menus don't hear that he is matched
        auto& menus = App::Client::Meta::MetaFacade::Current();
        // Taken before the menus are disposed of, as the player's class is read from it further
        // down.
        const auto inventory = menus.GetStateProperty<App::Client::Meta::States::InventoryState>().Value()->Inventory;
        menus.Dispose();

        server.Send(Calls::BattleStartRequest(battle->Uuid, 29));
        // The answer holds what the server booked for this place, and it becomes the reward in the
        // data below. The first player of the battle is taken for the client's own; at() throws if
        // there is none.
        const auto booked = server.Ask<Models::PlayerFinishResult>(
            Calls::BattlePlayerFinishRequest(battle->Uuid, battle->Players.at(0).Uuid, place, {}));
        server.Send(Calls::BattleFinishRequest(battle->Uuid, Calls::RequestBody::BattleFinishReason::Shutdown));

        const auto finish = std::make_shared<BattlePlayerFinishData>();
        finish->Place = place;
        // The kills go only into the client's data, and no request here carries them.
        finish->KillCount = kills;
        finish->Reward = {booked.LootPoints, booked.BonusLootPoints, booked.LeaguePoints};
        // Place 1 is a victory, and any other place counts as killed by a mob.
        finish->Outcome =
            place == 1 ? BattlePlayerFinishData::MatchResult::Won : BattlePlayerFinishData::MatchResult::KilledByMob;
        finish->Player.emplace().PlayerClass =
            Lib::Engine::Resources::ResourceId<Mechanic::Meta::Configs::PlayerClassConfig>::GetId(
                inventory->GetEquippedClassConfig());

        // The new menus get the result of the match as if a battle had ended. The old ones are
        // disposed of but still raise the transition, so the reference to them has to hold until
        // then.
        const auto next = ClientApp::Instance().Environment().Builder().CreateMetaFacade(finish, false);
        menus.Transitioned.Raise(next);
        // The step is over only when no facade is pending any more, so that the next command of
        // the walk meets the new menus.
        player.WaitUntil(120, [&] { return ClientApp::Instance().PendingFacade() ? "the menus don't open" : ""; });
    };
}

}
