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

    // a text that others over the same fighter keep clear of
    struct RisingText
    {
        Vector2 Place;
        bool IsSelf;
        double End;
        const Shared::Configs::StatusConfig* Status = nullptr; // none of a number
        int Row = 0;

        bool IsOverSameAs(const RisingText& other) const;
    };

    // Answers the first row over him that is free.
    static int TakeRow(std::vector<RisingText>& texts, RisingText text);

    void CreateNumber(CameraProxy& camera, FloatingTextProxy& texts, Vector2 position,
                      const Events::Payload::HealthChangedEvent& event);
    void CreateStatusFloating(CameraProxy& camera, FloatingTextProxy& texts, Vector2 position,
                              const Events::Payload::StatusAppliedEvent& event);

    const Shared::Configs::FloatingTextConfigBundle* _motions = nullptr;
    const Shared::Configs::FloatingTextColorsConfig* _colors = nullptr;
    ECS::Query _changes;
    ECS::Query _misses;
    ECS::Query _immune;
    ECS::Query _statuses;
    std::vector<RisingText> _risingStatuses;
    std::vector<RisingText> _newHits, _newTicks;
};

}
