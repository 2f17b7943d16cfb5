#pragma once

#include "app/meta/meta_routes.h"
#include "screens/store/battle_pass/battle_pass_models.h"
#include "ui/routing/ui_router.h"

namespace Mechanic::BattlePass::Messages
{
struct BattlePassRewardReceivedMessage;
}

namespace App::Client::Meta::Views::BattlePass
{

// The frame around both tabs. Each visit asks the server for a fresh state, and a reward that was granted is shown on
// the screen of rewards.
class MetaBattlePassPresenter final : public SceneBehaviour,
                                      public UI::Routing::IUIRouteView<Routes::MetaBattlePassRoute>
{
public:
    // the tabs report themselves
    void Init(const std::shared_ptr<Routes::MetaBattlePassRoute>&) override {}

    // None for a reward that is no crate.
    static std::optional<std::string> GetCrateMetaUidForReward(std::string_view rewardMetaUid);

    static void Describe(TypeBuilder<MetaBattlePassPresenter>& type);

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override { _seasonModel.OnDisabled(); }
    void OnDestroyed() override { _disposeOnDestroy.Dispose(); }

    void SetTimeLeft(const Lib::Engine::TimeSpan& time);
    void SetSeason(const BattlePassSeasonModel::SeasonDescription& season);
    void OnRewardReceived(const Mechanic::BattlePass::Messages::BattlePassRewardReceivedMessage& message);

    Ref<TextLabel> _timeLeft;
    Ref<TextLabel> _caption;

    BattlePassSeasonModel _seasonModel;
    Lib::Engine::CompositeDisposable _disposeOnDestroy;
};

// Marks the tab whose route is shown.
class TabDisplayComponent final : public SceneBehaviour
{
public:
    struct TabDef
    {
        const Lib::Engine::ClassInfo* Type = nullptr;
        Ref<SceneNode> SelectedIndicator;
        Ref<TextLabel> Text;

        static void Describe(TypeBuilder<TabDef>& type);
    };

    static void Describe(TypeBuilder<TabDisplayComponent>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _sub.UnsubscribeAll(); }
    void OnRouteChanged(const Routes::RoutePtr& route);

    std::vector<TabDef> _tabDefs;
    Lib::Engine::Color _colorNormal = Lib::Engine::Color::White();
    Lib::Engine::Color _colorSelected = Lib::Engine::Color::White();
    std::shared_ptr<UI::Routing::IUIRouterProvider> _routerProvider;

    Unsubscriber _sub;
};

// Shows what the present season's loot looks like.
class BattlePassLootIconComponent final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<BattlePassLootIconComponent>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _subscription.UnsubscribeAll(); }

    Ref<Image> _image;
    Unsubscriber _subscription;
};

}
