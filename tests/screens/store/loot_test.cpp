#include "app/meta/meta_receive_reward_route.h"
#include "engine/loop/streams/subject.h"
#include "engine/render/camera.h"
#include "tests/screens/main/main_screen_test.h"

#include <numeric>
#include <random>

namespace App::Client::Meta::Views::MetaLootBox
{

using namespace Lib::Engine;
using Api::Protocol::Message::HttpResponse::Models::LootItemType;

// A player opens boxes. Their drops are sums of gold that grow, so each card tells which drop it shows.
class LootTest : public MainScreenTest
{
protected:
    // Most have a chest and a few cards. Levels of the battle pass come in the list only.
    void SendBox()
    {
        LootBox box{.Drops = {}, .MetaUid = "bronze_crate"};
        for (auto drops = _random() % 4; drops > 0; --drops)
        {
            const bool hasCard = _random() % 5 != 0;
            box.Drops.emplace_back("soft", hasCard ? LootItemType::Currency : LootItemType::BattlePassLevels, ++_sent);
            if (hasCard)
                _cards.push_back(_sent);
        }
        box.SkipChestAnimation = box.Drops.empty() || _random() % 4 == 0;
        _boxes.Push(box);
    }

    // with none the screen is black, and two draw over each other
    static auto CamerasOnScreen() { return std::ranges::count_if(Camera::AllEnabled(), &Camera::DrawsOnScreen); }

    static bool IsListShown() { return Node("Rewards/List").IsActive(); }

    static std::vector<int> AmountsIn(const char* path)
    {
        std::vector<int> amounts;
        for (auto* label : FindNodes(Node(path), "Amount"))
            if (label->IsActiveInHierarchy())
                amounts.push_back(std::stoi(label->FindComponent<TextLabel>()->Caption()));
        return amounts;
    }

    std::mt19937 _random{39};
    ReplaySubject<LootBox> _boxes;
    int _sent = 0;           // drops
    std::vector<int> _cards; // those of them that have a card on the stage
};

TEST_F(LootTest, EveryOpeningEndsWithAListOfAllThatCameOrAtOnceWithoutLoot)
{
    for (int round = 0; round < 16; ++round)
    {
        SCOPED_TRACE(round);
        _boxes = ReplaySubject<LootBox>();
        _cards.clear();
        const int before = _sent;
        const bool isPatient = _random() % 2 == 0;
        for (auto early = _random() % 3; early > 0; --early)
            SendBox();
        auto late = _random() % 3;

        const auto route = std::make_shared<Routes::MetaReceiveRewardRoute>();
        route->Rewards = _boxes;
        MetaFacade::Current().Router.GoTo(route);

        std::vector<int> shown;
        for (int frame = 0; RunFrame(0.05), !IsListShown() && Route() != "MetaMainRoute"; ++frame)
        {
            ASSERT_LT(frame, 1000) << "it never ends";
            ASSERT_EQ(CamerasOnScreen(), 1) << frame;
            const bool isAtRest = Part<Button>("LootStage/Next").TakesInput();
            if (late > 0 && (isAtRest || frame == 20))
                --late, SendBox();
            if (isAtRest)
            {
                ASSERT_TRUE(Part<Camera>("LootStage/Camera").IsOn());
                shown.push_back(AmountsIn("LootStage/Main/Card").front());
                Tap(isPatient || _random() % 3 != 0 ? "LootStage/Next" : "LootStage/All");
            }
            else if (frame % 40 == 30 && !isPatient)
                PressBackKey();
        }

        if (!IsListShown())
        {
            EXPECT_EQ(_sent, before);
            RunFor(1);
            continue;
        }

        std::vector<int> expected(_sent - before);
        std::iota(expected.begin(), expected.end(), before + 1);
        auto listed = AmountsIn("Rewards/List");
        std::ranges::sort(listed);
        EXPECT_EQ(listed, expected);
        if (!isPatient)
            _cards.resize(std::min(_cards.size(), shown.size()));
        EXPECT_EQ(shown, _cards);

        Tap("Rewards/Continue");
        Tap("Rewards/Continue");
        RunFor(1);
        ASSERT_EQ(Route(), "MetaMainRoute");
        ASSERT_EQ(CamerasOnScreen(), 1);
    }
}

}
