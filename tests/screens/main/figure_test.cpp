#include "client/presentation/equipment/mannequin.h"
#include "config/classes/start_classes_config.h"
#include "config/game_config/game_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "engine/render/camera.h"
#include "engine/ui/controls/input_field.h"
#include "engine_support/scene/layer_holder.h"
#include "meta/inventory/meta_inventory.h"
#include "meta/profile/profile_messages.h"
#include "screens/main/figure/meta_player_view.h"
#include "screens/meta_access.h"
#include "tests/screens/main/main_screen_test.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace Routes;
using namespace Mechanic::Inventory::Impl::Client::Messages;
using namespace Mechanic::Profile::Messages;
using Configs::ItemSlot;
using enum Configs::StartClassType;
using enum PlayerType;

class FigureTest : public MainScreenTest
{
protected:
    static MetaInventoryItem HelmetOf(Configs::StartClassType kit)
    {
        return MetaInventoryItem::FromConfig(*CurrentConfig().StartClassesConfig->GetClass(kit).HeadItemConfig, true);
    }

    // none where nobody is seen
    static Attachment::SkinnedMeshAttachment* Head(std::string_view place = "Stage/Player")
    {
        const auto figure = Node(place).FindComponentBelow<Mannequin>();
        return figure ? static_cast<Attachment::SkinnedMeshAttachment*>(figure->GetAttachment(ItemSlot::Head))
                      : nullptr;
    }

    static std::string Weapon()
    {
        const auto* held = Node("Stage/Player").FindComponentBelow<Mannequin>()->GetAttachment(ItemSlot::Weapon);
        return held ? held->Name() : "";
    }

    static States::SquadMemberState MadeUpMate(std::string_view uuid,
                                               Mechanic::Profile::Model::CharacterProfile profile,
                                               Configs::StartClassType startClass)
    {
        auto& kit = CurrentConfig().StartClassesConfig->GetClass(startClass);
        States::SquadMemberState mate;
        mate.Uuid = Guid::Parse(uuid);
        mate.MetaData = std::move(profile);
        mate.EquippedClassConfig = kit.DefaultPlayerClass();
        mate.Equipment.emplace().HeadItem = Mechanic::Meta::Models::InventoryItem::FromConfig(*kit.HeadItemConfig, 1);
        return mate;
    }

    static void AwaitClothes()
    {
        RunUntil([] {
            std::vector<Mannequin*> figures;
            FindAll(figures);
            return std::ranges::all_of(
                figures, [](auto* it) { return it->AttachmentLoadingState() == ContentLoadingState::None; });
        });
        RunFor(0.5);
    }

    static void ShowStats(PlayerType gender, MetaInventoryItem helmet)
    {
        const auto route = std::make_shared<MetaCharacterStatsRoute>();
        route->PlayerCharacter.Profile = {"Guest", gender};
        route->PlayerCharacter.Class = CurrentConfig().StartClassesConfig->MageClass.DefaultPlayerClass();
        route->PlayerCharacter.Items = {helmet};
        MetaFacade::Current().Router.GoTo(route);
    }
};

TEST_F(FigureTest, FollowsRoutesAndWhatIsTriedOn)
{
    AwaitClothes();
    ASSERT_TRUE(Head());
    const auto own = Head()->Name();
    auto* ownColor = Head()->ItemColorConfig();
    const auto hood = HelmetOf(Mage);
    auto* red = HelmetOf(Melee).ColorOrDefault();
    auto* blue = hood.ColorOrDefault();
    ASSERT_TRUE(ownColor != red && blue != red);
    auto redHood = hood;
    redHood.Color = red;

    const auto tryOn = [](auto item) {
        PublishMessage<TryOnItemMessage>(std::make_shared<TryOnItemMessage>(TryOnItemMessage{{item}}));
    };
    const auto paintRed = [&] {
        PublishMessage<TryOnItemColorMessage>(
            std::make_shared<TryOnItemColorMessage>(TryOnItemColorMessage{red, ItemSlot::Head}));
    };
    const auto takeOff = [] { PublishMessage<TryOnItemMessage>(nullptr); };
    const auto profileArrives = [] { Set<States::PlayerProfileState>([](auto&) {}); };

    const struct
    {
        const char* What;
        std::function<void()> Change;
        PlayerType Gender;
        std::string Helmet; // empty: he is hidden
        const Configs::ItemColorConfig* Color;
        bool IsOnStage = true;
    } steps[] = {
        {"a colour", paintRed, PlayerMale, own, red},
        {"abandoned", takeOff, PlayerMale, own, ownColor},
        {"a colour while the model loads", [&] { tryOn(hood), paintRed(); }, PlayerMale, "ClothHood_Male", red},
        {"another screen", GoTo<MetaFriendsRoute>, PlayerMale, own, ownColor},
        {"a guest", [&] { ShowStats(PlayerFemale, hood); }, PlayerFemale, "ClothHood_Female", blue, false},
        {"the next in the same model", [&] { ShowStats(PlayerFemale, redHood); }, PlayerFemale, "ClothHood_Female", red,
         false},
        {"she stays", profileArrives, PlayerFemale, "ClothHood_Female", red, false},
        {"his own stats", GoTo<MetaCharacterStatsRoute>, PlayerMale, own, ownColor, false},
        {"the book", GoTo<MetaZarvikopediaRoute>, PlayerMale, "", nullptr},
        {"he stays hidden", profileArrives, PlayerMale, "", nullptr},
        {"the profile", GoTo<MetaProfileRoute>, PlayerMale, own, ownColor, false},
        {"home", GoTo<MetaMainRoute>, PlayerMale, own, ownColor},
    };
    for (auto& step : steps)
    {
        SCOPED_TRACE(step.What);
        step.Change();
        AwaitClothes();
        EXPECT_EQ(Part<MannequinHolder>("Stage/Player").Gender(), step.Gender);
        EXPECT_EQ(Part<Camera>("Stage/Camera").Mask.Has(LayerHolder::CLIENT_PLAYERS_LAYER), step.IsOnStage);
        EXPECT_EQ(Part<Camera>("Stage/CharacterCamera").IsEnabled(), !step.IsOnStage);
        ASSERT_EQ(Head() != nullptr, !step.Helmet.empty());
        if (!Head())
            continue;
        EXPECT_TRUE(Head()->Name().starts_with(step.Helmet)) << Head()->Name();
        EXPECT_EQ(Head()->ItemColorConfig(), step.Color);
    }
}

TEST_F(FigureTest, HoldsTheWeaponOfHisClass)
{
    AwaitClothes();
    EXPECT_EQ(Weapon(), "GreatSword_Menu");

    ShowStats(PlayerMale, HelmetOf(Melee)); // a Sorcerer in iron
    AwaitClothes();
    EXPECT_EQ(Weapon(), "AshStaff_Menu");

    GoTo<MetaMainRoute>();
    AwaitClothes();
    EXPECT_EQ(Weapon(), "GreatSword_Menu");
}

TEST_F(FigureTest, MatesStandInTheOrderOfTheirIdsAndOnlyOnTheMainScreen)
{
    const auto setSquad = [](MetaPlayerViewModel::Members members) {
        std::ranges::reverse(members);
        members.emplace_back().Uuid = ClientApp::Instance().ProfileGuid();
        Set<States::SquadState>([&](auto& squad) {
            squad = std::make_shared<States::SquadState>(States::SquadState{{}, SquadStatus::NotReady, 3, members});
        });
        AwaitClothes();
    };
    const auto brand = MadeUpMate("00000001-0000-4000-8000-000000000000", {"Brand", PlayerMale}, Melee);
    const auto mirabel = MadeUpMate("00000002-0000-4000-8000-000000000000", {"Mirabel", PlayerFemale}, Range);
    setSquad({brand, mirabel});
    ASSERT_TRUE(Head("Stage/LeftMate") && Head("Stage/RightMate"));
    EXPECT_EQ(Part<TextLabel>("Stage/LeftCard/Nickname").Caption(), "Brand");

    setSquad({mirabel});
    EXPECT_EQ(Part<MannequinHolder>("Stage/LeftMate").Gender(), PlayerFemale);
    EXPECT_FALSE(Head("Stage/RightMate") || Shows("Brand"));
    EXPECT_TRUE(Shows("Mirabel"));

    GoTo<MetaInventoryRoute>();
    EXPECT_FALSE(Head("Stage/LeftMate") || Shows("Mirabel"));
}

TEST_F(FigureTest, OnlyContinueKeepsTheGenderThatWasTried)
{
    std::string sent;
    Unsubscriber listening;
    const auto note = [&](auto& it) { sent += !it.PlayerType ? "-" : *it.PlayerType == PlayerMale ? "m" : "f"; };
    HearMessage<SetMetaProfileGenderMessage>(note, listening);
    HearMessage<CommitPlayerProfileMessage>([&](auto& it) { sent += " " + it.Name; }, listening);

    const struct
    {
        std::function<void()> Leave;
        const char* Sent;
    } cases[] = {
        {[] { Tap("ProfileScreen/Back"); }, "f-"},
        {PressBackKey, "f-"},
        {GoTo<MetaFriendsRoute>, "f-"},
        {[] { Tap("ProfileScreen/Continue"), Tap("ProfileScreen/Continue"); }, "f Wanderer"},
    };
    for (auto& c : cases)
    {
        sent.clear();
        GoTo<MetaProfileRoute>();
        RunFor(1);
        Tap("ProfileScreen/Male");
        Tap("ProfileScreen/Female");
        c.Leave();
        RunFor(1);
        EXPECT_EQ(sent, c.Sent);
        EXPECT_NE(Route(), "MetaProfileRoute");
    }
}

}
