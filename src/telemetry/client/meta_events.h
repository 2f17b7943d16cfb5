#pragma once

// What a player sees and does in the menus.

#include "telemetry/client/client_event_base.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace App::Statistics::Client::Events::Meta
{

struct ScreenOpenEvent : ClientBattleEventBase
{
    std::string ScreenId;
    std::optional<std::string> Reason;

    std::string_view EventName() const override { return "client__screen_open"; }
    bool IgnoreNoBattleIdWarning() const override { return true; }

    static void Describe(Lib::Engine::TypeBuilder<ScreenOpenEvent>& type);
};

struct PopupShowEvent : ClientBattleEventBase
{
    std::string PopupId;
    std::optional<std::string> Reason;

    std::string_view EventName() const override { return "client__popup_show"; }
    bool IgnoreNoBattleIdWarning() const override { return true; }

    static void Describe(Lib::Engine::TypeBuilder<PopupShowEvent>& type);
};

struct PopupHideEvent : ClientBattleEventBase
{
    std::string PopupId;

    std::string_view EventName() const override { return "client__popup_hide"; }
    bool IgnoreNoBattleIdWarning() const override { return true; }

    static void Describe(Lib::Engine::TypeBuilder<PopupHideEvent>& type);
};

struct PopupButtonClickEvent : ClientEventBase
{
    std::string ButtonId;
    std::string ButtonType;

    std::string_view EventName() const override { return "client__popup_button_click"; }

    static void Describe(Lib::Engine::TypeBuilder<PopupButtonClickEvent>& type);
};

struct ButtonClick : ClientEventBase
{
    std::string ButtonId;
    std::string ButtonType;

    std::string_view EventName() const override { return "client__button_click"; }

    static void Describe(Lib::Engine::TypeBuilder<ButtonClick>& type);
};

struct FocusEvent : ClientEventBase
{
    std::string ContentId;

    std::string_view EventName() const override { return "client__focus"; }

    static void Describe(Lib::Engine::TypeBuilder<FocusEvent>& type);
};

struct ScrollEvent : ClientEventBase
{
    float Distance = 0;

    std::string_view EventName() const override { return "client__scroll"; }

    static void Describe(Lib::Engine::TypeBuilder<ScrollEvent>& type);
};

struct OfferPreviewShowed : ClientEventBase
{
    std::string OfferId;
    std::string OfferType;

    std::string_view EventName() const override { return "client__preview_showed"; }

    static void Describe(Lib::Engine::TypeBuilder<OfferPreviewShowed>& type);
};

struct NameChangedEvent : ClientEventBase
{
    std::string NewName;

    std::string_view EventName() const override { return "meta__name_changed"; }

    static void Describe(Lib::Engine::TypeBuilder<NameChangedEvent>& type);
};

struct TutorialShow : ClientEventBase
{
    std::string TutorialId;

    std::string_view EventName() const override { return "client__tutorial_show"; }

    static void Describe(Lib::Engine::TypeBuilder<TutorialShow>& type);
};

struct TutorialFinish : ClientEventBase
{
    std::string TutorialId;
    bool IsSkipped = false;

    std::string_view EventName() const override { return "client__tutorial_finish"; }

    static void Describe(Lib::Engine::TypeBuilder<TutorialFinish>& type);
};

struct SceneLoadStart : ClientBattleEventBase
{
    std::string SceneId;

    std::string_view EventName() const override { return "client__scene_load_start"; }
    bool IgnoreNoBattleIdWarning() const override { return true; }

    static void Describe(Lib::Engine::TypeBuilder<SceneLoadStart>& type);
};

struct SceneLoadComplete : ClientBattleEventBase
{
    std::string SceneId;

    std::string_view EventName() const override { return "client__scene_load_complete"; }
    bool IgnoreNoBattleIdWarning() const override { return true; }

    static void Describe(Lib::Engine::TypeBuilder<SceneLoadComplete>& type);
};

struct SceneActivated : ClientBattleEventBase
{
    std::string SceneId;

    std::string_view EventName() const override { return "client__scene_activated"; }
    bool IgnoreNoBattleIdWarning() const override { return true; }

    static void Describe(Lib::Engine::TypeBuilder<SceneActivated>& type);
};

struct ClientRateUsShowEvent : ClientEventBase
{
    std::string Trigger;
    float SerNum = 0;

    std::string_view EventName() const override { return "client__rate_us_show"; }

    static void Describe(Lib::Engine::TypeBuilder<ClientRateUsShowEvent>& type);
};

struct ClientRateUsSendEvent : ClientEventBase
{
    static constexpr std::string_view RATED = "rated";
    static constexpr std::string_view CLOSED = "closed";

    std::string Type;
    float Rate = 0;
    float SerNum = 0; // how often the window was shown

    std::string_view EventName() const override { return "client__rate_us_send"; }

    static void Describe(Lib::Engine::TypeBuilder<ClientRateUsSendEvent>& type);
};

struct MobileNotificationCreateEvent : ClientEventBase
{
    std::string GroupId;

    std::string_view EventName() const override { return "client__mobile_notification_create"; }

    static void Describe(Lib::Engine::TypeBuilder<MobileNotificationCreateEvent>& type);
};

struct MobileNotificationRespondEvent : MobileNotificationCreateEvent
{
    std::string_view EventName() const override { return "client__mobile_notification_respond"; }

    static void Describe(Lib::Engine::TypeBuilder<MobileNotificationRespondEvent>& type);
};

struct PushPermissionEvent : ClientEventBase
{
    std::string Status;

    std::string_view EventName() const override { return "client__push_permissions"; }

    static void Describe(Lib::Engine::TypeBuilder<PushPermissionEvent>& type);
};

struct MetaTutorialStep : ClientEventBase
{
    using StepStatus = Events::StepStatus;

    std::string Step;
    StepStatus Status{};

    std::string_view EventName() const override { return "meta__meta_tutorial_steps"; }

    static void Describe(Lib::Engine::TypeBuilder<MetaTutorialStep>& type);
};

struct MetaTutorialInterrupt : ClientEventBase
{
    enum class InterruptReason : std::int32_t
    {
        NoBattleServer = 0,
        AppQuit = 1,
    };

    std::string ScriptId;
    InterruptReason Reason{};

    std::string_view EventName() const override { return "client__meta_tutorial_interrupt"; }

    static void Describe(Lib::Engine::TypeBuilder<MetaTutorialInterrupt>& type);
};
void Describe(Lib::Engine::EnumBuilder<MetaTutorialInterrupt::InterruptReason>& values);

struct ChatMessageSent : ClientEventBase
{
    std::string_view EventName() const override { return "client__chat_message_sent"; }

    static void Describe(Lib::Engine::TypeBuilder<ChatMessageSent>& type);
};

struct MicroLeagueEvent : ClientEventBase
{
    enum class EventType : std::int32_t
    {
        Start = 0,
        Finish = 1,
    };

    EventType Type{};
    std::int32_t LeaguePoints = 0;
    std::string OpponentsLeaguePoints;
    double AverageLeaguePoint = 0;
    std::int32_t Size = 0;
    std::int32_t DurationDays = 0;
    std::int32_t EndPlace = 0;
    std::int32_t Points = 0; // won since the start, as those of the opponents below
    std::string OpponentPoints;
    std::string League;

    std::string_view EventName() const override { return "client__microseason"; }

    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueEvent>& type);
};
void Describe(Lib::Engine::EnumBuilder<MicroLeagueEvent::EventType>& values);

}
