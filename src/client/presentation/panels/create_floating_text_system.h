#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"
#include "config/forward.h"

namespace App::Client::Battle::Views
{
class HpFloatingTextView;
class ImmuneFloatingTextView;
class MissFloatingTextView;
class StatusFloatingTextView;
}

namespace Mechanic::Battle::Events::Payload
{
struct HealthChangedEvent;
struct StatusAppliedEvent;
}

namespace Mechanic::Battle::Impl::Client
{

class CameraProxy;

// On the canvas of the floating texts: what they are made of.
class FloatingTextProxy final : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::Ref<App::Client::Battle::Views::HpFloatingTextView> HpFloatingTextViewBlueprint;
    Lib::Engine::Ref<App::Client::Battle::Views::HpFloatingTextView> CritHpFloatingTextViewBlueprint;
    Lib::Engine::Ref<App::Client::Battle::Views::MissFloatingTextView> MissViewBlueprint;
    Lib::Engine::Ref<App::Client::Battle::Views::StatusFloatingTextView> StatusViewBlueprint;
    Lib::Engine::Ref<App::Client::Battle::Views::ImmuneFloatingTextView> ImmuneViewBlueprint;

    static void Describe(Lib::Engine::TypeBuilder<FloatingTextProxy>& type);
};

}

namespace Mechanic::Battle::Impl::Client::System
{

// One text rises for each change of health, miss, immune hit and new status that the server reports.
class CreateFloatingTextSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::PresentationSystemGroup>(); }

private:
    void OnCreate() override;
    void OnUpdate() override;

    // One that still rises over a fighter isn't written again, and others over him stand in rows.
    struct RisingStatus
    {
        const Shared::Configs::StatusConfig* Status;
        Vector2 Place;
        bool IsSelf;
        int Row;
        double End;
    };

    void CreateStatusFloating(CameraProxy& camera, FloatingTextProxy& texts, Vector2 position,
                              const Events::Payload::StatusAppliedEvent& event);

    const Shared::Configs::FloatingTextConfigBundle* _motions = nullptr;
    const Shared::Configs::FloatingTextColorsConfig* _colors = nullptr;
    ECS::Query _changes;
    ECS::Query _misses;
    ECS::Query _immune;
    ECS::Query _statuses;
    std::vector<RisingStatus> _rising;
};

}
