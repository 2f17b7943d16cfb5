#include "config/abilities/consumable_config.h"
#include "core/struct/map_exception.h"
#include "engine/base/error.h"
#include "engine/describe/values.h"
#include "engine/net/message_compression.h"
#include "net/battle/protocol/calls/battle_calls.h"
#include "net/battle/protocol/calls/commands_call.h"
#include "net/battle/protocol/events/deployment_events.h"
#include "net/battle/protocol/events/notification_events.h"
#include "net/battle/protocol/events/result_events.h"
#include "net/battle/protocol/events/state_events.h"
#include "net/battle/protocol/events/world_events.h"
#include "net/battle/protocol/message_mappers.h"
#include "net/battle/protocol/message_union.h"
#include "net/battle/protocol/register_types.h"
#include "tests/net/battle/sample_values.h"

#include <gtest/gtest.h>

namespace Api::Protocol::Message
{
namespace
{

using namespace Calls;
using namespace Events;
using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared::Component::Commands;
using namespace Mechanic::Battle::Impl::Shared::Component::Inventory;
using Lib::Engine::Guid;
using Lib::Engine::Resources::IResourceNumbers;
using Lib::Engine::Resources::ResourceType;
using Mechanic::Battle::Impl::Shared::Component::Identity;
using Mechanic::Battle::Impl::Shared::Configs::ConsumableConfig;
using Mechanic::Battle::Impl::Shared::Configs::Consumables::ConsumableFamily;
using Mechanic::Battle::Model::BattlePlayerFinishData;
using Mechanic::Battle::Model::BattleViewType;
using Mechanic::Inventory::Model::AbilityActionEnum;
using Mechanic::Inventory::Model::AbilityActionEventEnum;

// There is one consumable.
class OneConsumable final : public IResourceNumbers
{
public:
    OneConsumable() { _potion.Capacity = 3; }

    Lib::Engine::Object& Find(ResourceType&, std::uint16_t number) override
    {
        if (number != 1)
            throw Lib::Engine::ArgumentError("There is no such asset.", "number");
        return _potion;
    }
    std::uint16_t NumberOf(ResourceType&, const Lib::Engine::Object&) override { return 1; }

private:
    ConsumableConfig _potion;
};

class BattleMessages : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        // finds parts of messages that are not described
        RegisterProtocolTypes(Lib::Engine::Types());
        Lib::Engine::Types().Seal();
    }

    BattleMessages() { _before = IResourceNumbers::SetInstance(&_assets); }
    ~BattleMessages() override { IResourceNumbers::SetInstance(_before); }

private:
    OneConsumable _assets;
    IResourceNumbers* _before;
};

// "92 0a" to bytes; "x3(94 00)" stands for three times that
Bytes FromHex(std::string_view text)
{
    Bytes bytes;
    for (std::size_t i = 0; i < text.size();)
    {
        if (text[i] == ' ')
            ++i;
        else if (text[i] == 'x')
        {
            const auto open = text.find('(', i), close = text.find(')', open);
            const Bytes part = FromHex(text.substr(open + 1, close - open - 1));
            for (int count = std::stoi(std::string(text.substr(i + 1, open - i - 1))); count > 0; --count)
                bytes.insert(bytes.end(), part.begin(), part.end());
            i = close + 1;
        }
        else
        {
            bytes.push_back(static_cast<std::uint8_t>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
            i += 2;
        }
    }
    return bytes;
}

// a message as it is before it is packed
Bytes Message(int key, std::string_view record)
{
    Bytes bytes{0x92, 0xD2, 0, 0, 0, static_cast<std::uint8_t>(key)};
    for (const std::uint8_t byte : FromHex(record))
        bytes.push_back(byte);
    return bytes;
}

template <class TMessage>
bool IsSame(const std::shared_ptr<const TMessage>& a, const std::shared_ptr<const TMessage>& b)
{
    if (!a || !b || typeid(*a) != typeid(*b))
        return a == b;
    return EqualValues(dynamic_cast<const void*>(a.get()), dynamic_cast<const void*>(b.get()),
                       *Lib::Engine::TypeOf(*a).Type);
}

template <class TMessage>
struct Example
{
    int Key;
    std::string Record;
    std::shared_ptr<const TMessage> Message;
};

template <class TMessage>
void ExpectBothWays(const MessageUnion<TMessage>& messages, const std::vector<Example<TMessage>>& examples)
{
    for (auto& [key, record, message] : examples)
    {
        const Bytes bytes = Message(key, record);
        EXPECT_EQ(Lib::Engine::UnpackMessage(messages.Write(message.get())), bytes) << key << ": " << record;
        EXPECT_TRUE(IsSame(messages.Read(bytes), message)) << key << ": " << record;
    }
}

template <class TRecord, class TFill>
auto With(TFill fill)
{
    auto message = std::make_shared<TRecord>();
    fill(*message);
    return message;
}

template <class TRecord, class... TFields>
auto Make(TFields&&... fields)
{
    return std::make_shared<TRecord>(std::forward<TFields>(fields)...);
}

// Players of the same version send and get these bytes. Others need a new one: docs/server.md, "An update".
TEST_F(BattleMessages, CallsHaveTheirBytes)
{
    ExpectBothWays<IBaseCall>(
        CALLS,
        {
            {0, "90", Make<MatchingInvalidateCall>()},
            {1, "90", Make<BattleInvalidateCall>()},
            {2, "90", Make<BattleStartPositionsCall>()},
            {3, "90", Make<BattleConfirmPositionCall>()},
            {4, "91 03", Make<BattleSelectPositionCall>(3)},
            {4, "91 ff", Make<BattleSelectPositionCall>(-1)},
            {5, "91 cd012c", Make<BattleCollectLootCall>(300u)},
            {6, "91 94 ccc8 92ca3f800000ca00000000 90 90", Make<CommandsCall>(CommandsSnapshot{200, {1, 0}, {}, {}})},
            {6, "91 94 01 92ca00000000ca00000000 92 93 04 c0 0a 93 00 92ca3f800000ca00000000 14 91 91 02",
             Make<CommandsCall>(CommandsSnapshot{
                 1,
                 {0, 0},
                 {{AbilityActionEnum::Attack, {}, AbilityActionEventEnum::Pressed},
                  {AbilityActionEnum::Skill1, Lib::Engine::Vector2(1, 0), AbilityActionEventEnum::Released}},
                 {{2}}})},
            {7, "90", Make<BattleSettingsCall>()},
            {8, "91 ff", Make<BattleScrollSpectatorCall>(ScrollDirection::Backward)},
        });
}

TEST_F(BattleMessages, EventsHaveTheirBytes)
{
    using Mechanic::Deploy::Model::DeploySettings;
    using namespace App::Settings::Resource;

    const std::string emptyItem = "94 9100 00 9100 9100";
    const std::string emptyItems = "98 x5(" + emptyItem + ") c3 x2(" + emptyItem + ")";
    EquippedItems items{};
    items.SelectedPrimaryWeapon = true;

    DeploySettings deployment;
    deployment.StartPositionIdToInfo.emplace().Add(7,
                                                   {.Id = 7, .Name = "Mill", .Coords = {1, 0}, .PlayersDeployed = 2});
    deployment.TimeLeftUntilAutoDeploy = 1;
    deployment.Teammates = {{.Name = "A", .ClassUid = "b", .SelectedPoint = -1, .Color = TeammateColor(2)}};
    deployment.PlayerGuid = Guid::Parse("11111111-1111-1111-1111-111111111111");

    BattlePlayerFinishData victory;
    victory.Place = 1;
    victory.Reward = {.LootPoints = 120, .BonusLootPoints = 0, .LeaguePoints = -15};
    victory.Player.emplace() = {"A", items, {}, BattleViewType::PlayerType::PlayerMale, {}};
    victory.Outcome = BattlePlayerFinishData::MatchResult::Won;
    BattlePlayerFinishData lesson;
    lesson.Outcome = BattlePlayerFinishData::MatchResult::Tutorial;

    Mechanic::Battle::Model::BattleSettings preload;
    preload.CardsToPreloadCount.emplace().Add({ResourceId<Impl::Shared::Configs::CardConfig>(9)}, 2);

    BattlePlayerInfoMappingEvent::PlayerInfos players;
    players.Add(Identity(5), {"Ann", BattleViewType::PlayerType::PlayerFemale, TeammateColor(1)});

    ExpectBothWays<IBaseEvent>(
        EVENTS,
        {
            // the order of its numbers is not that of its fields
            {0,
             "91 97 81 07 94 a44d696c6c 92ca3f800000ca00000000 02 07 ca00000000 ca00000000 ca00000000 ca3f800000"
             "91 96 d924 x8(30) 2d x4(30) 2d x4(30) 2d x4(30) 2d x12(30) a141 a162 ff c2 91 02"
             "d924 x8(31) 2d x4(31) 2d x4(31) 2d x4(31) 2d x12(31)",
             Make<BattleDeploySettingsEvent>(deployment)},
            {2, "91 03", Make<BattleStateEvent>(PlayerBattleState::Dead)},
            {2, "91 ff", Make<BattleStateEvent>(PlayerBattleState::None)},
            // more than fit into the slot: the sender knows best
            {3, "91 93" + emptyItems + "c0 91 93 14 9101 cd012c", With<BattleInventoryEvent>([&](auto& event) {
                 event.BattleInventoryData.EquippedItems = items;
                 auto& slot = event.BattleInventoryData.Consumables.emplace().emplace_back();
                 slot = ConsumableSlot(ConsumableFamily::Heal, ResourceId<ConsumableConfig>(1), 300);
                 EXPECT_EQ(slot.Count, 3);
                 slot.Count = 300;
             })},
            {4, "92 c403010203 cd03e8", Make<SnapshotAndSchemasEvent>(Bytes{1, 2, 3}, 1000)},
            {4, "92 c0 cd03e8", Make<SnapshotAndSchemasEvent>(std::nullopt, 1000)},
            {5, "91 c5012c x300(2a)", Make<NewSchemasEvent>(Bytes(300, 42))},
            {6, "91 9b c0 c0 00 c0 00 c0 c0 c0 c0 03 9100", Make<BattleResultEvent>(lesson)},
            {6, "91 9b c0 c0 01 93 78 f1 00 00 c0 c0 96 c0 a141" + emptyItems + "90 01 9100 c0 0a 9100",
             Make<BattleResultEvent>(victory)},
            {7, "91 c400", Make<ImportantEvents>(Bytes())},
            {8, "91 81 91 05 93 a3416e6e 02 91 01", Make<BattlePlayerInfoMappingEvent>(players)},
            {9, "92 c40101 00", Make<ReliableEvents>(Bytes{1}, 0)},
            {10, "92 90 9105", With<ItemDiffEvent>([](auto& event) {
                 event.Diff.emplace();
                 event.LootId = decltype(event.LootId)(5);
             })},
            {11, "94 00 05 9100 91ccc8", With<KillEvent>([](auto& event) {
                 event.VictimIdentity = 5;
                 event.AbilityId = decltype(event.AbilityId)(200);
             })},
            {12, "92 a141 02", With<MonsterSpawnEvent>([](auto& event) {
                 event.MonsterName = "A";
                 event.MonsterCount = 2;
             })},
            {13, "91 a141", With<TextNotificationEvent>([](auto& event) { event.MessageKey = "A"; })},
            {14, "91 01", Make<IdentityFabricInitEvent>(1u)},
            {15, "91 92 c0 81 919109 02", Make<BattleSettingsEvent>(preload)},
        });
}

TEST_F(BattleMessages, PeersMayKnowMoreOrLess)
{
    const auto isRead = [](auto& messages, int key, const char* record, int sameKey, const char* same) {
        return IsSame(messages.Read(Message(key, record)), messages.Read(Message(sameKey, same)));
    };
    EXPECT_TRUE(isRead(CALLS, 1, "93 01 02 03", 1, "90"));
    EXPECT_TRUE(isRead(CALLS, 4, "91 d10003", 4, "91 03"));
    EXPECT_TRUE(isRead(CALLS, 6, "92 94 01 92ca00000000ca00000000 90 90 a141", 6, "91 94 01 920000 90 90"));
    EXPECT_TRUE(isRead(EVENTS, 0, "91 94 c0 01 02 03", 0,
                       "91 97 c0 01 02 03 00 c0 d924 x8(30) 2d x4(30) 2d x4(30) 2d x4(30) 2d x12(30)"));
    EXPECT_TRUE(isRead(EVENTS, 6, "91 9b a141 93010203 02 c0 01 07 c2 c0 c0 00 9100", 6, "91 95 c0 c0 02 c0 01"));

    // no message, and no mistake
    for (auto& none : {FromHex("c0"), Message(1, "90"), Message(16, "91 92 01 02"), Message(4, "c0")})
        EXPECT_FALSE(EVENTS.Read(none));
    EXPECT_FALSE(CALLS.Read(Message(9, "90")));
    EXPECT_EQ(EVENTS.Write(nullptr), FromHex("c0"));
}

TEST_F(BattleMessages, DamagedOnesAreRefused)
{
    const std::string frame = "91 94 01 920000";
    const std::pair<int, std::string> calls[] = {
        {4, "91 c0"},
        {4, "91 ce80000000"},
        {6, "90"},                 // no input frame
        {6, "91 c0"},              //
        {6, "91 93 01 920000 90"}, // no consumables
        {6, frame + "c0 90"},      // no abilities
        {6, frame + "90 c0"},      //
        {6, frame + "91 c0 90"},   // an event that is none
        {6, frame + "90 91 c0"},   //
        {6, frame + "90 91 91 ce00011170"},
        {6, frame + "dc0201 x513(93 00 c0 00) 90"},
        {6, frame + "90 dc0201 x513(91 00)"},
    };
    for (auto& [key, record] : calls)
        EXPECT_ANY_THROW(CALLS.Read(Message(key, record))) << key << ": " << record;
    EXPECT_TRUE(CALLS.Read(Message(6, frame + "dc0200 x512(93 00 c0 00) 90")));

    const std::string emptyItems = "98 x5(94 9100 00 9100 9100) c3 x2(94 9100 00 9100 9100)";
    const std::pair<int, std::string> events[] = {
        {0, "91 91 81 01 94 a0 c0 00 01"},                           // a place that is nowhere
        {0, "91 91 82 01 94 a0 920000 00 01 01 94 a0 920000 00 01"}, // the same place twice
        {3, "91 93 c0 c0 c0"},
        {3, "91 93" + emptyItems + "c0 91 93 14 9102 01"}, // there is no such consumable
        {6, "91 93 c0 c0 cd012c"},
        {8, "91 81 c0 93 a0 01 9101"},
        {8, "91 82 9105 93 a0 01 9101 9105 93 a0 01 9101"},
        {15, "91 92 c0 82 919109 02 919109 02"},
    };
    for (auto& [key, record] : events)
        EXPECT_ANY_THROW(EVENTS.Read(Message(key, record))) << key << ": " << record;

    try
    {
        Global::EventDecoder().Map(FromHex("93 02 91 03 00"));
        FAIL();
    }
    catch (const Lib::Struct::MapException& error)
    {
        EXPECT_STREQ(error.what(), "MapException");
    }
}

// Whatever arrives is refused or is a message that can be written again.
template <class TMessage>
void ReadDamaged(const MessageUnion<TMessage>& messages, Bytes bytes)
{
    const auto read = [&](std::span<const std::uint8_t> damaged) {
        std::shared_ptr<const TMessage> message;
        try
        {
            message = messages.Read(damaged);
        }
        catch (const std::exception&)
        {
            return false;
        }
        messages.Write(message.get());
        return true;
    };

    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_FALSE(read(std::span(bytes).first(size))) << size;
    for (std::uint8_t& byte : bytes)
        for (int bit = 0; bit < 8; ++bit)
        {
            byte ^= static_cast<std::uint8_t>(1 << bit);
            read(bytes);
            byte ^= static_cast<std::uint8_t>(1 << bit);
        }
}

template <class TMessage>
void CheckEveryKind(const MessageUnion<TMessage>& messages)
{
    for (const auto& member : messages.Members())
    {
        void* record = nullptr;
        const std::shared_ptr<const TMessage> sample = member.Make(record);
        SampleValues().Fill(record, *member.Record);

        const Bytes packed = messages.Write(sample.get());
        EXPECT_TRUE(IsSame(messages.Read(packed), sample)) << member.Key;
        ReadDamaged(messages, packed);
        ReadDamaged(messages, Lib::Engine::UnpackMessage(packed));
    }
}

TEST_F(BattleMessages, DamageOfAnyKindIsHarmless)
{
    CheckEveryKind(CALLS);
    CheckEveryKind(EVENTS);
}

TEST_F(BattleMessages, InputIsFiniteAfterSanitizing)
{
    const float infinity = std::numeric_limits<float>::infinity();
    CommandsSnapshot input{0, {std::nanf(""), 1}, {{}, {}}, {}};
    input.FiredAbilities[0].Direction = {infinity, -infinity};
    input.Sanitize();
    EXPECT_EQ(input.MoveDirection, Lib::Engine::Vector2(0, 1));
    EXPECT_EQ(input.FiredAbilities[0].Direction, Lib::Engine::Vector2(0, 0));
    EXPECT_FALSE(input.FiredAbilities[1].Direction);
}

}
}
