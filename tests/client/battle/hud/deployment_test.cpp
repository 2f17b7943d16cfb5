#include "client/battle/hud/deployment/deploy_view.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"
#include "tests/client/battle/hud/hud_test.h"
#include "ui/modals/message_views.h"

namespace Hud
{

using namespace Lib::Engine::UI::ModalWindows;

namespace
{

struct Choice
{
    int Point = -1;
    bool IsDeployed = false;
};

class Deployment : public HudTest
{
protected:
    Deployment()
    {
        OpenEmptyBattle();
        Root = &Make("Battle/Hud/Deployment");
        Run();
    }

    DeployModel& Model() const { return Root->FindComponent<DeployView>()->Model(); }

    // The place P7 lies at (607, 614). The squad are A, B and C, as many as have a choice; the last is the player.
    void Offer(std::vector<int> points, std::vector<Choice> squad, float timeLeft = 30)
    {
        DeployModel::Record record;
        record.TimeLeftUntilAutoDeploy = timeLeft;
        record.StartPositionIdToInfo.emplace();
        for (const int id : points)
            record.StartPositionIdToInfo->Add(id, {id, Format("P{0}", id), Vector2(600 + id, 600 + 2 * id)});

        auto& mates = record.Teammates.emplace();
        for (const auto& choice : squad)
        {
            record.PlayerGuid = _guids[mates.size()];
            mates.push_back(
                {record.PlayerGuid, std::string(1, char('A' + mates.size())), "", choice.Point, choice.IsDeployed, {}});
        }
        _state->DeploySettings = std::make_shared<DeployModel::Record>(record);
        Model().ApplyState(_state);
    }

    void Finish()
    {
        _state->CurrentStage = State::BattleViewState::Stage::Battle;
        Model().ApplyState(_state);
    }

    std::string Text(const SceneNode& node, const char* path) const
    {
        return Find(node, path).FindComponent<TextLabel>()->Caption();
    }

    SceneNode& Marker(const std::string& name) const
    {
        for (auto& marker : Find("Map").Children())
            if (marker->FindComponent<Button>() && Text(*marker, "Name") == name)
                return *marker;
        throw ArgumentError(name);
    }

    // each row with its marker's seats, a star if it is chosen; then who is undecided, and whether he may deploy
    std::string Shown()
    {
        Run();
        std::string text;
        for (auto& row : Find("Places/Content").Children())
        {
            text += Text(*row, "Name") + (Find(*row, "Chosen").IsActive() ? "*" : ":");
            for (auto& seat : Find(Marker(Text(*row, "Name")), "Seats").Children())
                text += seat->IsActive() ? "x" : "-";
            text += " ";
        }
        for (auto& mate : Find("Undecided").Children())
            text += mate->IsActive() ? Text(*mate, "Name") : "";
        return text + (Get<Button>("Deploy").IsInteractable() ? " go" : "");
    }

    std::string Banner() const { return Find("Banner").IsActive() ? Text(Find("Banner"), "Name") : ""; }

private:
    const std::shared_ptr<State::BattleViewState> _state = std::make_shared<State::BattleViewState>();
    const std::vector<Guid> _guids = [] {
        std::vector guids{Guid::New(), Guid::New(), Guid::New()};
        std::ranges::sort(guids);
        return guids;
    }();
};

}

TEST_F(Deployment, RecordsAndTapsDecideWhatIsShown)
{
    const struct
    {
        std::function<void()> Happen;
        const char* Then;
    } steps[] = {
        {[&] { Offer({7, 3}, {{}, {}, {}}); }, "P7:--- P3:--- ABC"},
        {[&] { Offer({7, 3}, {{3}, {}, {}}); }, "P7:--- P3*-x- BC"}, // the first seat is the player's
        {[&] { Marker("P7").FindComponent<Button>()->Click(); }, "P7*x-- P3*-x- B go"},
        {[&] { Offer({7, 3}, {{3}, {7}, {}}); }, "P7*x-x P3*-x-  go"}, // an answer older than his tap
        {[&] { Offer({5, 7}, {{}, {}, {5}}); }, "P5:--- P7*x-- AB go"},
    };
    for (auto& step : steps)
    {
        step.Happen();
        EXPECT_EQ(Shown(), step.Then);
    }

    EXPECT_THROW(Marker("P3"), ArgumentError);
    EXPECT_NEAR(glm::distance(FindRect(Marker("P7"))->AnchoredPosition(), Vector2(1214, 1228)), 0, 0.01);

    const Ref<SceneNode> row = Find("Places/Content").Children().back().get();
    Offer({5, 7}, {{}, {}, {7}});
    Run();
    EXPECT_TRUE(row) << "a tap across the refresh would be lost";

    EXPECT_FALSE(Model().HasConfirmed());
    Get<Button>("Deploy").Click();
    EXPECT_TRUE(Model().HasConfirmed());
}

TEST_F(Deployment, TeammatesAreAnnouncedOnceWhileTheCountdownRunsOut)
{
    Offer({1}, {{1, true}, {1, true}, {}}, 4);
    for (auto [banner, seconds] : {std::pair("A", "1"), {"B", "0"}, {"", "0"}})
    {
        EXPECT_EQ(Banner(), banner);
        RunSeconds(2.5);
        Offer({1}, {{1, true}, {1, true}, {}}, 30);
        EXPECT_EQ(Text(*Root, "Seconds"), seconds);
    }

    // never seen again from under "Get ready"
    Finish();
    double seconds = 0;
    for (; Root->IsActive(); Run(), seconds += FrameSeconds)
        ASSERT_TRUE(ModalManager::Instance().HasSettingShownOrInQueue<CounterPopupModalView::CounterPopupModal>());
    EXPECT_NEAR(seconds, 2, 0.5);
}

}
