#include "battle/actors/actor_config.h"
#include "client/battle/hud/result/match_result_view.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "tests/client/battle/hud/hud_test.h"

namespace Hud
{

namespace
{

using FinishData = Mechanic::Battle::Model::BattlePlayerFinishData;
using MobId = Resources::ResourceId<Configs::Actor::ActorConfig>;
using enum FinishData::MatchResult;

class Result : public HudTest
{
protected:
    static constexpr std::uint16_t UnknownId = 60000;

    // with a sword, an item that nobody knows, and so many cards
    static FinishData::Human Fighter(std::string name, std::size_t cards)
    {
        auto items = Loadout().EquippedItems;
        items.Head.ItemConfig = Resources::ResourceId<Configs::AWearableMetaItemConfig>(UnknownId);
        return {std::move(name),
                items,
                std::vector(cards, IdOf<Configs::CardConfig>("Dash")),
                Mechanic::Battle::Model::BattleViewType::PlayerType::PlayerFemale,
                {}};
    }

    // twice, as a state may come
    void End(FinishData::MatchResult outcome, std::optional<FinishData::Human> killer = {}, MobId mob = {})
    {
        using enum State::BattleViewState::Stage;
        OpenEmptyBattle();
        Root = &Make("Battle/Hud/Result");
        Run();

        FinishData result;
        result.Place = 7;
        result.Outcome = outcome;
        result.Player = Fighter("Me", 1);
        result.Killer = std::move(killer);
        result.MobId = mob;

        const auto state = std::make_shared<State::BattleViewState>();
        state->CurrentStage = result.Outcome == FinishData::MatchResult::Tutorial ? Tutorial : Results;
        state->BattleFinishData = std::make_shared<FinishData>(result);
        for (int i = 0; i < 2; ++i)
            Root->FindComponent<MatchResultView>()->ViewModel().ApplyState(state);
        Run();
    }

    std::string Shown() const
    {
        if (!Find("Screen").IsActive())
            return "nothing";

        std::string text = Get<TextLabel>("Rank").Caption();
        for (auto* name : {"Won", "Lost", "KilledBy"})
            text += Find(name).IsActiveInHierarchy() ? Format(" {0}", name) : "";
        if (std::vector<MatchEquipmentResultView*> items; Find("Fighter").IsActive())
        {
            Root->FindComponentsBelow(items, false);
            text += Format(" {0} with {1}", Get<TextLabel>("Name").Caption(), items.size());
        }
        if (Find("OtherKiller").IsActive())
            text += " by " + Get<TextLabel>("KillerName").Caption();
        for (auto& model : Find("Place").Children() | std::views::drop(1))
            text += ", " + model->Name().substr(0, model->Name().find('('));
        return text;
    }
};

}

TEST_F(Result, TheStageShowsTheWinnerOrWhatEndedThePlayer)
{
    const struct
    {
        FinishData::MatchResult Outcome;
        const char* Then;
        std::optional<FinishData::Human> Killer{};
        MobId Mob{};
    } cases[] = {
        {Won, "#7 Won Me with 2, MenuFemale"},
        {KilledByHuman, "#7 Lost KilledBy {{x}} with 5, MenuFemale", Fighter("{{x}}", 9)}, // more cards than views
        {KilledByMob, "#7 Lost by Boar, Boar", {}, IdOf<Configs::Actor::ActorConfig>("Boar")},
        {KilledByMob, "#7 Lost", {}, MobId(UnknownId)},
        {KilledByDeathZone, "#7 Lost by The storm, ZoneStorm"},
        {Tutorial, "nothing"},
    };
    for (auto& c : cases)
    {
        End(c.Outcome, c.Killer, c.Mob);
        EXPECT_EQ(Shown(), c.Then);
    }
}

TEST_F(Result, TheArrowsSkipWhatIsHidden)
{
    End(Won);
    const struct
    {
        const char *Button, *Item;
    } taps[] = {
        {"Weapon", "Weapon"}, {"Next", "Card1"}, {"Next", "Weapon"}, {"Previous", "Card1"}, {"Previous", "Weapon"}};
    for (auto& tap : taps)
    {
        Get<Button>(tap.Button).Click();
        EXPECT_EQ(Get<Image>("Picture").GetSprite(), Get<MatchEquipmentResultView>(tap.Item).Info->Sprite())
            << tap.Button;
    }
}

}
