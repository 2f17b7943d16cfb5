#pragma once

#include "app/meta/meta_receive_reward_route.h"
#include "screens/names.h"
#include "ui/navigation/i_go_back_event_target.h"

namespace App::Client::Meta::Views::MetaLootBox
{

class AllItemsView;
class LootScenePreloader;
class MetaLootOpenPresenter;

// The screen of all rewards: chests on their stage, unless the route skips them, then the list of everything.
//
// - The list shows what has arrived until it comes.
// - Whatever ends the screen, the counters run again and the stage is off.
class MetaReceiveRewardPresenter final : public SceneBehaviour,
                                         public UI::Routing::IUIRouteView<Routes::MetaReceiveRewardRoute>,
                                         public UI::Navigation::IGoBackEventTarget
{
public:
    void Init(const std::shared_ptr<Routes::MetaReceiveRewardRoute>& route) override;
    void GoBack(UI::Navigation::GoBackEventData& eventData) override;

    static void Describe(TypeBuilder<MetaReceiveRewardPresenter>& type);

private:
    // What takes longer gets a screen of its own when it comes.
    static constexpr double MOST_SECONDS_WITHOUT_BOX = 10;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    Fiber PlayChestOpenAnimation(Lib::Engine::Stream<LootBox> rewards);
    void ShowAllRewards(const Lib::Engine::Stream<LootBox>& rewards);
    void Close();
    void EndRewards();

    Ref<AllItemsView> _allItemsView;
    Ref<LootScenePreloader> _preloader;

    std::shared_ptr<Routes::MetaReceiveRewardRoute> _route; // until it is closed
    bool _goBackDisabled = false;
    FiberHandle _show;
    Unsubscriber _unsubscriber;
};

}
