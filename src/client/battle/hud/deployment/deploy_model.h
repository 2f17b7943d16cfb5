#pragma once

#include "client/battle/hud/a_view_model.h"
#include "client/battle/hud/deployment/deploy_messages.h"
#include "core/bus/unsubscriber.h"
#include "engine/loop/streams/observable_value.h"

namespace App::Client::Battle::Views
{

// The server's offer of start positions. The player's own choice wins over what the server says of it, because an
// answer may be older than his last tap.
class DeployModel final : public ASceneViewViewModel<State::BattleViewState>
{
public:
    using Record = Mechanic::Deploy::Model::DeploySettings;

    static constexpr std::int32_t NoPoint = -1;

    const Lib::Engine::ObservableValue<bool> IsDeploying;
    const Lib::Engine::ObservableValue<std::shared_ptr<Record>> DeploySettings; // none before the first

    static bool HasSelectedPoint(const Record& settings);

    // by the button, not by the server's countdown
    bool HasConfirmed() const { return _hasConfirmed; }

    void ApplyState(const std::shared_ptr<State::BattleViewState>& state) override;

private:
    void OnStart() override;
    void OnStop() override { _unsubscriber.UnsubscribeAll(); }

    void SelectStartPosition(const StartPositionSelectMessage& message);
    void Deploy(const DeployMessage&);
    void Publish(std::shared_ptr<Record> settings) const;

    std::shared_ptr<const Record> _received;
    std::int32_t _cachedSelectedPoint = NoPoint;
    bool _hasConfirmed = false;
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
