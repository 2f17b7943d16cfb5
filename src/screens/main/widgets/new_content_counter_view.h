#pragma once

#include "engine/loop/streams/stream.h"
#include "screens/names.h"

namespace App::Client::Meta::Views
{

// A badge with the number of things that wait for the player. It stands above the node that it hides.
class NewContentCounterView final : public SceneBehaviour
{
public:
    enum class ContentType : std::int32_t
    {
        None = 0,
        Items = 1, // with colours and models
        ItemModels = 3,
        Colors = 4,
        Offers = 5,
        CombinedLeagueRewards = 6,
        Classes = 7,
        BattlePassRewards = 8,
        BattlePassTasks = 9,
        BattlePassRewardsAndTasks = 10,
        ClassLeagueRewards = 11, // its one parameter is the class's id
        BattlePassTasksDaily = 12,
        BattlePassTasksWeekly = 13,
        BattlePassTasksSeason = 14,
        FriendRequests = 15,
    };

    // The number now, and anew with each state that it depends on.
    static Lib::Engine::Stream<int> GetCount(ContentType type, const std::vector<std::string>& params);

    void SetParams(std::vector<std::string> params);
    bool NeedToShowParams() const { return _contentType == ContentType::ClassLeagueRewards; }

    static void Describe(TypeBuilder<NewContentCounterView>& type);

private:
    void OnEnabled() override { Subscribe(); }
    void OnDisabled() override { _subscription.UnsubscribeAll(); }

    void Subscribe();
    void HandleCount(const int& count);

    ContentType _contentType = ContentType::None;
    Ref<TextLabel> _countText; // may be none
    Ref<SceneNode> _iconGo;
    std::vector<std::string> _params;

    Unsubscriber _subscription;
};
void Describe(Lib::Engine::EnumBuilder<NewContentCounterView::ContentType>& values);

}
