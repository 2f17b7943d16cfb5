#include "local_meta/fixture.h"

#include "config/ab/flag_config.h"
#include "config/classes/player_class_config.h"
#include "config/items/item_color_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/base/files.h"
#include "engine/describe/type_builder.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/accounts.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/inventory.h"
#include "local_meta/rules/loot.h"
#include "local_meta/rules/tasks.h"
#include "net/meta/protocol/record_json.h"

#include <algorithm>

namespace App::LocalMeta
{

using namespace Lib::Engine;
using Api::Protocol::Message::JsonSerializers::ReadRecord;

template <class Config>
static Config& Known(Config* config, std::string_view member, std::string_view id)
{
    if (!config)
        throw FormatError(Format("{0}: unknown id \"{1}\"", member, id));
    return *config;
}

static std::int32_t Within(std::int32_t value, std::string_view member, std::int64_t least = 0,
                           std::int64_t most = INT32_MAX)
{
    if (value < least || value > most)
        throw FormatError(Format("{0}: expected {1} to {2}, found {3}", member, least, most, value));
    return value;
}

// The reader of requests skips what it doesn't know, but in a fixture that is a slip of the pen.
static void CheckMembers(const JsonValue& json)
{
    auto& fields = TypeOf<FixtureAccount>().Fields;
    if (auto* members = json.AsObject())
        for (auto& member : *members)
            if (std::ranges::none_of(fields, [&](auto& field) { return field.FileName() == member.Name; }))
                throw FormatError(Format("unknown member \"{0}\"", member.Name));
}

static void AddBelongings(Account& account, const FixtureAccount& listed)
{
    for (auto& item : listed.Items)
    {
        auto& config = Known(FindItemConfig(account, item.Id), "items", item.Id);
        for (auto left = Within(item.Count, "items", 1); left > 0; --left)
        {
            auto& made = AddItem(account, config);
            made.Level = Within(item.Level, "items", 1, std::ssize(config.ExperienceRequirementPerLevel) + 1);
            if (item.IsWorn)
                Wear(account, made);
        }
    }
    for (auto& playerClass : listed.Classes)
    {
        auto& config = Known(FindClassConfig(account, playerClass.Id), "classes", playerClass.Id);
        auto* owned = FindOwnedClass(account, playerClass.Id);
        auto& made = owned ? *owned : AddClass(account, config);
        made.Level = Within(playerClass.Level, "classes", 1, std::ssize(config.TokenRequirementPerLevel) + 1);
        made.Tokens = Within(playerClass.Tokens, "classes");
        account.Ladders.Set(playerClass.Id, {Within(playerClass.Points, "classes"), playerClass.Points, {}});
    }
    for (auto& [id, amount] : listed.Colors)
        AddTo(account.Inventory.Colors,
              Known(Configs::ItemColorConfig::GetColorConfigByMetaUid(id), "colors", id).MetaUid, amount);
    for (auto& [id, amount] : listed.Crates)
    {
        Known(FindCrateConfig(account, id), "crates", id);
        AddTo(account.Inventory.Crates, id, amount);
    }
}

static Account MakeAccount(const FixtureAccount& listed)
{
    auto account = NewAccount("");
    if (!listed.PublicCode.empty())
        account.PublicCode = listed.PublicCode;
    account.IsDeveloper = listed.IsDeveloper;
    account.Flags = listed.Flags.value_or(account.Flags);
    for (auto& flag : account.Flags)
        if (std::ranges::count(Mechanic::FlagConfigsProvider::Instance().Flags(), flag, &Mechanic::FlagConfig::Flag) ==
            0)
            throw FormatError(Format("flags: unknown id \"{0}\"", flag));

    CatchUp(account);
    using enum Mechanic::Battle::Model::BattleViewType::PlayerType;
    FinishRegistration(account, listed.StartClass, {listed.Name, listed.IsMale ? PlayerMale : PlayerFemale});
    AddBelongings(account, listed);

    account.Soft = Within(listed.Soft.value_or(account.Soft), "soft");
    account.Hard = Within(listed.Hard.value_or(account.Hard), "hard");
    account.LootPoints = Within(listed.LootPoints.value_or(account.LootPoints), "lootPoints");
    account.BattlesPlayed = Within(listed.Battles, "battles");
    account.HasHadLootBox = listed.Battles > 0;
    account.Ladders.Set("", {Within(listed.Points, "points"), std::max(listed.Points, listed.MostPoints), {}});
    if (listed.IsBareheaded)
        account.Worn.Head.reset();
    account.Pass.Points = Within(listed.PassPoints, "passPoints");
    account.Pass.HasPremium = listed.HasPass;
    for (auto& slot : listed.FinishedTasks)
        if (!FinishTask(account, slot))
            throw FormatError(Format("finishedTasks: unknown id \"{0}\"", slot));
    return account;
}

// Devices log in, so no message shows one.
static void CheckDevices(const FixtureAccount& listed, const std::vector<FixtureEntry>& entries)
{
    auto count = [&](const Guid& device) {
        return std::ranges::count(entries, device, [](auto& entry) { return entry.Listed.Device; });
    };
    if (listed.Device.IsZero() || count(listed.Device) > 1)
        throw FormatError("deviceGuid: expected one of its own");
    for (auto& [member, devices] : {std::pair("friends", &listed.Friends), {"asks", &listed.Asks}})
        for (auto& device : *devices)
            if (device == listed.Device || count(device) == 0)
                throw FormatError(Format("{0}: expected the device of another account of this file", member));
}

std::vector<FixtureEntry> ReadFixture(const std::filesystem::path& file)
{
    std::string place;
    try
    {
        const auto json = ParseJson(Files::ReadText(file));
        auto* accounts = json.Find("accounts");
        if (!accounts || !accounts->AsArray())
            throw FormatError("expected the list \"accounts\"");

        std::vector<FixtureEntry> entries;
        for (auto& element : *accounts->AsArray())
        {
            place = Format("accounts[{0}]: ", entries.size());
            CheckMembers(element);
            auto listed = ReadRecord<FixtureAccount>(element);
            entries.push_back({listed, MakeAccount(listed)});
        }
        for (std::size_t i = 0; i < entries.size(); ++i)
        {
            place = Format("accounts[{0}]: ", i);
            CheckDevices(entries[i].Listed, entries);
        }
        return entries;
    }
    catch (const std::exception& error)
    {
        throw FormatError(file.string() + ": " + place + error.what());
    }
}

void FixtureAccount::Item::Describe(TypeBuilder<Item>& type)
{
    type.Define({FIELD(Id, .Json = "item"), FIELD(Level, .Json = "level"), FIELD(IsWorn, .Json = "worn"),
                 FIELD(Count, .Json = "count")});
}

void FixtureAccount::PlayerClass::Describe(TypeBuilder<PlayerClass>& type)
{
    type.Define({
        FIELD(Id, .Json = "class"),
        FIELD(Level, .Json = "level"),
        FIELD(Tokens, .Json = "tokens"),
        FIELD(Points, .Json = "points"),
    });
}

void FixtureAccount::Describe(TypeBuilder<FixtureAccount>& type)
{
    type.Define({
        FIELD(Device, .Json = "deviceGuid"),
        FIELD(PublicCode, .Json = "publicCode"),
        FIELD(Name, .Json = "name"),
        FIELD(IsMale, .Json = "male"),
        FIELD(PrivateMetaData, .Json = "privateMetadata"),
        FIELD(StartClass, .Json = "startClass"),
        FIELD(IsDeveloper, .Json = "developer"),
        FIELD(SignIn, .Json = "signIn"),
        FIELD(Flags, .Json = "flags"),
        FIELD(Soft, .Json = "soft"),
        FIELD(Hard, .Json = "hard"),
        FIELD(LootPoints, .Json = "lootPoints"),
        FIELD(Items, .Json = "items"),
        FIELD(Classes, .Json = "classes"),
        FIELD(Colors, .Json = "colors"),
        FIELD(Crates, .Json = "crates"),
        FIELD(Battles, .Json = "battles"),
        FIELD(Points, .Json = "points"),
        FIELD(MostPoints, .Json = "mostPoints"),
        FIELD(IsBareheaded, .Json = "bareheaded"),
        FIELD(PassPoints, .Json = "passPoints"),
        FIELD(HasPass, .Json = "pass"),
        FIELD(FinishedTasks, .Json = "finishedTasks"),
        FIELD(Friends, .Json = "friends"),
        FIELD(Asks, .Json = "asks"),
    });
}

}
