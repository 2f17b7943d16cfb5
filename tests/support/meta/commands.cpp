#include "tests/support/meta/commands.h"

#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/base/text.h"

#include <ranges>

namespace Mechanic::Meta::Testing
{

using namespace Lib::Engine;
using namespace BattlePass::Messages;
using namespace Friends::Messages;
using namespace Inventory::Impl::Client::Messages;
using namespace League::Messages;
using namespace Profile::Messages;
using namespace Squads::Impl::Messages;
using namespace Store::Impl::Client;
using Inventory::Model::MetaInventoryItem;
using PlayerType = Battle::Model::BattleViewType::PlayerType;

namespace
{

// One command with its words, and what they name.
struct Command
{
    MetaServices& Services;
    std::vector<std::string> Words;

    const std::string& operator[](std::size_t index) const
    {
        if (index >= Words.size())
            throw ArgumentError(Words.front() + " needs more words.");
        return Words[index];
    }

    std::string Optional(std::size_t index) const { return index < Words.size() ? Words[index] : ""; }

    // the first that fits
    const auto& Find(const auto& elements, std::size_t word, const auto& fits) const
    {
        for (auto& element : elements)
            if (fits(element, (*this)[word]))
                return element;
        throw ArgumentError("There is no " + (*this)[word]);
    }

    const auto& Owned() const { return Deref(Services.InventoryScope.State().Inventory); }

    // by the id of its config; "newest" is the last one, and "head" what is worn there
    const MetaInventoryItem& Item(std::size_t word) const
    {
        return Find(Owned().Items.Available(), word, [&](auto& item, auto& name) {
            return item.MetaUid() == name || (name == "newest" && &item == &Owned().Items.Available().back()) ||
                   (name == "head" && &item == Owned().Items.GetEquipped(Configs::ItemSlot::Head));
        });
    }

    std::vector<MetaInventoryItem> ItemsFrom(std::size_t word) const
    {
        std::vector<MetaInventoryItem> items;
        for (; word < Words.size(); ++word)
            items.push_back(Item(word));
        return items;
    }

    std::uint32_t ClassId(std::size_t word) const
    {
        return Find(Owned().Classes.Available(), word, [](auto& owned, auto& id) { return owned.MetaUid() == id; }).Id;
    }

    Guid OfferId(std::size_t word) const
    {
        return Find(Services.StoreStates.OffersState().Value()->Offers.GetOffers(), word,
                    [](auto& offer, auto& sku) { return offer->Sku == sku; })
            ->OfferId;
    }

    // "done" is the first that can be claimed
    std::string TaskSlot(std::size_t word) const
    {
        const auto pass = Services.BattlePass.State().Value();
        return Find(pass->Tasks, word,
                    [&](auto& task, auto& slot) {
                        return task.Slot->MetaUid == slot || (slot == "done" && pass->TaskCanBeClaimed(task));
                    })
            .Slot->MetaUid;
    }

    // of the overall ladder
    LeagueStageData Stage(std::size_t word) const
    {
        const auto ladder = CurrentConfig().LeagueConfig->GetLeaguesAsLadder();
        auto* stage = Find(ladder, word, [](auto& step, auto& id) { return step.second->MetaUid == id; }).second;
        LeagueStageData data;
        data.StageMetaUid = stage->MetaUid;
        data.RewardType = stage->RewardType;
        return data;
    }

    // a friend, or one who asks to be
    const auto& Contact(std::size_t word) const
    {
        return Find(Services.Sockets.FriendsState().Value()->Contacts, word,
                    [](auto& contact, auto& name) { return contact.Name == name && !contact.RequestId.empty(); });
    }

    std::string Sentence() const
    {
        std::string text = (*this)[1];
        for (auto& word : Words | std::views::drop(2))
            text += " " + word;
        return text;
    }

    PlayerType Gender(std::size_t word) const
    {
        return Optional(word) == "male" ? PlayerType::PlayerMale : PlayerType::PlayerFemale;
    }
};

using C = const Command&;

const std::map<std::string, void (*)(C)> Commands = {
    // profile
    {"rename", [](C c) { Publish(CommitPlayerProfileMessage{c[1], c.Gender(2)}); }},
    {"gender", [](C c) { Publish(SetMetaProfileGenderMessage{c.Gender(1)}); }},

    // inventory
    {"wear", [](C c) { Publish(EquipItemMessage{c.Item(1)}); }},
    {"improve", [](C c) { Publish(LevelUpItemMessage{c.Item(1), c.ItemsFrom(2)}); }},
    {"view", [](C c) { Publish(InventoryItemViewedMessage{{c.Item(1).Id}}); }},
    {"select", [](C c) { Publish(SelectPlayerClassMessage{c.ClassId(1)}); }},
    {"train", [](C c) { Publish(LevelUpClassMessage{c.ClassId(1)}); }},
    {"dye",
     [](C c) {
         Publish(ChangeItemColorsMessage{{{c.Item(1), Configs::ItemColorConfig::GetColorConfigByMetaUid(c[2])}}});
     }},
    {"remodel", [](C c) { Publish(ChangeItemModelsMessage{{{c.Item(1), c.Item(2).ModelOrDefault()}}}); }},

    // store
    {"balances", [](C) { Publish(Currency::RequestCurrencyMessage()); }},
    {"buy", [](C c) { Publish(StorePurchaseProductMessage{c[1]}); }},
    {"offer", [](C c) { Publish(PurchaseOfferBannerMessage{c.OfferId(1), c[1]}); }},
    {"expire", [](C c) { Publish(OfferExpiredMessage{c.OfferId(1)}); }},
    {"open", [](C c) { Publish(OpenCrateMessage{c[1]}); }},
    {"boxes",
     [](C c) {
         Publish(PurchaseAllLootBoxesMessage{c.Services.Leagues.State().Value()->GlobalState().CurrentLeague});
     }},

    // into battle
    {"queue", [](C) { Publish(Matching::Messages::EnqueueUserToMatchMessage()); }},
    {"leave", [](C) { Publish(Matching::Messages::DequeueUserFromMatchingMessage()); }},

    // people; "speaker" is the last other player who wrote
    {"say", [](C c) { Publish(Chat::ChatSendCommand{c.Sentence()}); }},
    {"befriend",
     [](C c) {
         Publish(
             OfferFriendshipMessage{c[1] == "speaker" ? c.Services.LastSpeaker : c[1], FriendsRequestType::FromChat});
     }},
    {"accept", [](C c) { Publish(AcceptFriendRequestMessage{c.Contact(1).RequestId}); }},
    {"reject", [](C c) { Publish(RejectFriendRequestMessage{c.Contact(1).RequestId}); }},
    {"unfriend", [](C c) { Publish(RemoveFriendMessage{c.Contact(1).RequestId}); }},
    {"inspect", [](C c) { Publish(ShowCharacterProfileMessage{c.Contact(1).PlayerId}); }},
    {"squad", [](C c) { Publish(ChooseSquadModeCommand{std::stoi(c[1])}); }},
    {"invite", [](C c) { Publish(CreateSquadInviteCommand{c.Contact(1).PlayerId}); }},
    {"follow", [](C c) { Publish(AcceptSquadInviteCommand{c.Services.LastInvite}); }},
    {"ready", [](C) { Publish(UpdateSquadPlayerStatusCommand{Friends::Model::SquadStatus::Ready}); }},
    {"megacrate", [](C) { Publish(Ads::Client::OpenAdsMegaCrateMessage()); }},

    // progress
    {"claim", [](C c) { Publish(BattlePassClaimTaskMessage{c.TaskSlot(1)}); }},
    {"stage", [](C c) { Publish(RequestBattlePassRewardMessage{c[1]}); }},
    {"league", [](C c) { Publish(RequestLeagueRewardMessage{{}, c.Stage(1)}); }},
    {"leaderboard", [](C c) { Publish(RequestLeaderboardInfoMessage{c.Optional(1)}); }},
    {"prize", [](C c) { c.Services.MicroLeague.Reward(c.Optional(1)); }},
    {"refresh", [](C c) { c.Services.Invalidate(); }},
};

}

void RunCommand(MetaServices& services, std::string_view line)
{
    Command command{services, {}};
    for (auto word : Split(line, ' '))
        command.Words.emplace_back(word);

    const auto found = command.Words.empty() ? Commands.end() : Commands.find(command.Words.front());
    if (found == Commands.end())
        throw ArgumentError(Format("There is no command {0}", line));
    found->second(command);
}

}
