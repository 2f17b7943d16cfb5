/*
 * Reduces states and messages to short texts that can be compared as strings. Simple values fill a
 * Format pattern, collections go through List with a small function for one element, and names
 * that may be absent go through NameOf. Several flags add a word only when they are set, so a
 * missing word is information too. A change of wording here changes the lines in the host's
 * record.
 */
#include "tests/support/meta/texts.h"

#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/store_config.h"

namespace Mechanic::Meta::Testing
{

using Lib::Engine::Format;

// "[first, second]"
static std::string List(const auto& elements, const auto& textOf)
{
    // Elements keep the order of their container, and an empty one gives "[]". The separator is
    // left out as long as no text has been collected.
    std::string text;
    for (auto& element : elements)
        text += (text.empty() ? "" : ", ") + textOf(element);
    return "[" + text + "]";
}

// Serves the messages that carry drops. It must stand before them in the file, because the header
// doesn't declare it.
static std::string TextOf(const std::vector<Models::MetaLoot>& drops)
{
    return List(drops, [](auto& drop) { return Format("{0} x{1}", drop.MetaUid, drop.GetAmount()); });
}

std::string TextOf(const States::PlayerProfileState& state)
{
    // The profile can be absent while the code and the region are known. An empty one then fills
    // its place and the line keeps its shape.
    const auto profile = state.Profile.value_or(Profile::Model::CharacterProfile::Empty());
    return Format("{0} {1} code {2} region {3}", profile.Name, profile.PlayerType, state.PublicCode, state.Region);
}

std::string TextOf(const States::InventoryState& state)
{
    auto& inventory = Lib::Engine::Deref(state.Inventory);
    // Level and experience are joined by a plus, and each trait adds its word only if it applies:
    // "sword 3+40 red as golden worn viewed". An item is worn if it is the very object equipped in
    // its slot. That compares addresses, so `owned` has to stay a reference; a copy would never
    // match.
    auto item = [&](auto& owned) {
        return Format("{0} {1}+{2}{3}{4}{5}{6}", owned.MetaUid(), owned.Level, owned.Experience,
                      owned.Color ? " " + owned.Color->MetaUid : "", owned.Model ? " as " + owned.Model->MetaUid : "",
                      inventory.Items.GetEquipped(owned.Config->ItemSlot()) == &owned ? " worn" : "",
                      owned.IsViewed ? " viewed" : "");
    };
    // Like an item, but the number behind the plus is the tokens, and there is one equipped class
    // rather than one for each slot.
    auto playerClass = [&](auto& owned) {
        return Format("{0} {1}+{2}{3}", owned.MetaUid(), owned.Level, owned.Tokens,
                      inventory.Classes.Equipped() == &owned ? " worn" : "");
    };
    // The crates come from the state's own boxes, the other three lists from the inventory.
    return Format("items {0} classes {1} colors {2} crates {3}", List(inventory.Items.Available(), item),
                  List(inventory.Classes.Available(), playerClass),
                  List(inventory.Colors, [](auto& stack) { return Format("{0} x{1}", stack.MetaUid(), stack.Amount); }),
                  List(state.Boxes.CrateNameToCount, [](auto& box) { return Format("{0} x{1}", box.Key, box.Value); }));
}

std::string TextOf(const States::CurrencyState& state)
{
    using enum Store::Model::CurrencyType;
    // Asks for three fixed types, so all three numbers are there in the same order whatever the
    // player owns.
    return Format("soft {0} hard {1} loot {2}", state.GetCurrency(Soft), state.GetCurrency(Hard),
                  state.GetCurrency(Lootpoints));
}

std::string TextOf(const States::OffersState& state)
{
    return List(state.Offers.GetOffers(),
                [](auto& offer) { return Format("{0} {1} {2}", offer->Sku, offer->Price, offer->Status); });
}

std::string TextOf(const States::PlayerStoreState& state)
{
    // The keys are pointers, so the uid is written; an address would differ from run to run.
    return List(state.PurchasesCount,
                [](auto& entry) { return Format("{0} x{1}", entry.Key->MetaUid(), entry.Value); });
}

std::string TextOf(const States::LeagueState& state)
{
    // The ladder with the empty key is shown as "overall". Of the rewards only the number is
    // given, and the refresh flag follows the whole list: "[overall 120 taken 2] fresh".
    return List(state.PlayerClassToState,
                [](auto& ladder) {
                    return Format("{0} {1} taken {2}", ladder.Key.empty() ? "overall" : ladder.Key,
                                  ladder.Value.CurrentPoints, ladder.Value.RewardReceived.size());
                }) +
           (state.IsRefresh ? " fresh" : " changed");
}

std::string TextOf(const States::MatchingInfoState& state) { return Format("{0}", state.State); }

std::string TextOf(const States::BattlePassState& state)
{
    // A task with 10 of 10 done whose reward was collected reads "uid 10/10 claimed".
    auto task = [](auto& entry) {
        return Format("{0} {1}/{2}{3}", entry.Slot->MetaUid, entry.Data.Current, entry.Data.Goal,
                      entry.Data.IsClaimed ? " claimed" : "");
    };
    return Format("points {0}{1} taken {2} available {3} tasks {4}", state.Points, state.HasPremium ? " premium" : "",
                  state.ReceivedRewards.size(), state.GetAvailableRewardCount(), List(state.Tasks, task));
}

std::string TextOf(const States::LeaderboardState& state)
{
    return Format("{0} rows, place {1} with {2}", state.Characters.size(), state.Player.Place,
                  state.Player.LeaguePoints);
}

std::string TextOf(const States::MicroLeagueState& state)
{
    // Without a league the other fields say nothing, so they aren't read.
    if (!state.Exists)
        return "none";
    // One is added for the player, who isn't counted among the competitors: nine of them give "of
    // 10".
    return Format("{0} place {1} of {2}{3}", state.Name, state.GetPlace(), state.Competitors.size() + 1,
                  state.IsActive() ? " running" : " over");
}

static std::string NameOf(const std::optional<Profile::Model::CharacterProfile>& profile)
{
    // The question mark keeps a missing profile apart from one with an empty name.
    return profile ? profile->Name : "?";
}

std::string TextOf(const States::FriendsState& state)
{
    return List(state.Contacts, [](auto& contact) {
        // Indexed by the number of the contact type, so the words must follow the order of that
        // enum, and a further value there needs a word here.
        constexpr const char* types[] = {"suggested", "asks", "friend"};
        return Format("{0} {1} {2}", contact.Name, types[int(contact.ContactType)], contact.EnsuredStatus());
    });
}

std::string TextOf(const States::SquadState& state)
{
    return Format("of {0} {1} {2}", state.Capacity,
                  List(state.Members, [](auto& member) { return NameOf(member.MetaData); }), state.SquadStatus);
}

std::string TextOf(const States::SquadEvent& event)
{
    using States::SquadEvent;
    if (auto* invite = dynamic_cast<const SquadEvent::Invite::New*>(&event))
        return "invite from " + NameOf(invite->Friend.MetaData);
    if (auto* quit = dynamic_cast<const SquadEvent::Warning::UserQuit*>(&event))
        return "left by " + quit->AccountName;
    // The other events are told apart by name alone. As `event` is a reference to a polymorphic
    // type, typeid gives the actual class and not the base.
    return Lib::Engine::ShortTypeName(typeid(event));
}

std::string TextOf(const States::AdsMegacrateState& state)
{
    return Format("{0} of {1}", state.ImpressionsCount, state.ImpressionsRequired);
}

std::string TextOf(const Pushes::ChatMessageEvent& message)
{
    return NameOf(message.Sender.MetaData) + ": " + message.Text;
}

std::string TextOf(const Matching::Messages::TransitionMessage& message)
{
    return Format("{0}:{1} battle {2} capacity {3}", message.ServerIp, message.ServerPort, message.BattleId,
                  message.SquadCapacity);
}

std::string TextOf(const Inventory::Impl::Client::Messages::LevelUpClassSuccessMessage& message)
{
    return Format("fee {0}", message.Fee);
}

std::string TextOf(const Store::Impl::Client::LootBoxPurchasedMessage& message)
{
    // The drops use the static overload near the top of the file.
    return message.MetaUid + " " + TextOf(message.Drops);
}

std::string TextOf(const BattlePass::Messages::BattlePassRewardReceivedMessage& message)
{
    return message.RewardMetaUid + " " + TextOf(message.Rewards);
}

std::string TextOf(const League::Messages::LeagueRewardReceivedMessage& message)
{
    return Format("{0} {1} {2}", message.StageId, message.RewardAmount, message.RewardType);
}

std::string TextOf(const League::Messages::LeagueCrateRewardReceivedMessage& message)
{
    return message.StageId + " " + message.RewardMetaUid;
}

std::string TextOf(const League::Messages::LeagueRewardFailedMessage& message) { return message.StageId; }

}
