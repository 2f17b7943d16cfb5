#include "telemetry/client/meta_events.h"

#include "engine/describe/type_builder.h"

namespace App::Statistics::Client::Events::Meta
{

void ScreenOpenEvent::Describe(Lib::Engine::TypeBuilder<ScreenOpenEvent>& type)
{
    type.Define<ClientBattleEventBase>({
        FIELD(ScreenId, .Json = "screen_id"),
        FIELD(Reason, .Json = "reason"),
    });
}

void PopupShowEvent::Describe(Lib::Engine::TypeBuilder<PopupShowEvent>& type)
{
    type.Define<ClientBattleEventBase>({
        FIELD(PopupId, .Json = "popup_id"),
        FIELD(Reason, .Json = "reason"),
    });
}

void PopupHideEvent::Describe(Lib::Engine::TypeBuilder<PopupHideEvent>& type)
{
    type.Define<ClientBattleEventBase>({FIELD(PopupId, .Json = "popup_id")});
}

void PopupButtonClickEvent::Describe(Lib::Engine::TypeBuilder<PopupButtonClickEvent>& type)
{
    type.Define<ClientEventBase>({
        FIELD(ButtonId, .Json = "button_id"),
        FIELD(ButtonType, .Json = "button_type"),
    });
}

void ButtonClick::Describe(Lib::Engine::TypeBuilder<ButtonClick>& type)
{
    type.Define<ClientEventBase>({
        FIELD(ButtonId, .Json = "button_id"),
        FIELD(ButtonType, .Json = "button_type"),
    });
}

void FocusEvent::Describe(Lib::Engine::TypeBuilder<FocusEvent>& type)
{
    type.Define<ClientEventBase>({FIELD(ContentId, .Json = "content_id")});
}

void ScrollEvent::Describe(Lib::Engine::TypeBuilder<ScrollEvent>& type)
{
    type.Define<ClientEventBase>({FIELD(Distance, .Json = "distance")});
}

void OfferPreviewShowed::Describe(Lib::Engine::TypeBuilder<OfferPreviewShowed>& type)
{
    type.Define<ClientEventBase>({
        FIELD(OfferId, .Json = "offer_id"),
        FIELD(OfferType, .Json = "offer_type"),
    });
}

void NameChangedEvent::Describe(Lib::Engine::TypeBuilder<NameChangedEvent>& type)
{
    type.Define<ClientEventBase>({FIELD(NewName, .Json = "name")});
}

void TutorialShow::Describe(Lib::Engine::TypeBuilder<TutorialShow>& type)
{
    type.Define<ClientEventBase>({FIELD(TutorialId, .Json = "tutorial_id")});
}

void TutorialFinish::Describe(Lib::Engine::TypeBuilder<TutorialFinish>& type)
{
    type.Define<ClientEventBase>({
        FIELD(TutorialId, .Json = "tutorial_id"),
        FIELD(IsSkipped, .Json = "is_skipped"),
    });
}

void SceneLoadStart::Describe(Lib::Engine::TypeBuilder<SceneLoadStart>& type)
{
    type.Define<ClientBattleEventBase>({FIELD(SceneId, .Json = "scene_id")});
}

void SceneLoadComplete::Describe(Lib::Engine::TypeBuilder<SceneLoadComplete>& type)
{
    type.Define<ClientBattleEventBase>({FIELD(SceneId, .Json = "scene_id")});
}

void SceneActivated::Describe(Lib::Engine::TypeBuilder<SceneActivated>& type)
{
    type.Define<ClientBattleEventBase>({FIELD(SceneId, .Json = "scene_id")});
}

void ClientRateUsShowEvent::Describe(Lib::Engine::TypeBuilder<ClientRateUsShowEvent>& type)
{
    type.Define<ClientEventBase>({
        FIELD(Trigger, .Json = "trigger"),
        FIELD(SerNum, .Json = "ser_num"),
    });
}

void ClientRateUsSendEvent::Describe(Lib::Engine::TypeBuilder<ClientRateUsSendEvent>& type)
{
    type.Define<ClientEventBase>({
        FIELD(Type, .Json = "type"),
        FIELD(Rate, .Json = "rate"),
        FIELD(SerNum, .Json = "ser_num"),
    });
}

void MobileNotificationCreateEvent::Describe(Lib::Engine::TypeBuilder<MobileNotificationCreateEvent>& type)
{
    type.Define<ClientEventBase>({FIELD(GroupId, .Json = "group_id")});
}

void MobileNotificationRespondEvent::Describe(Lib::Engine::TypeBuilder<MobileNotificationRespondEvent>& type)
{
    type.Define<MobileNotificationCreateEvent>({});
}

void PushPermissionEvent::Describe(Lib::Engine::TypeBuilder<PushPermissionEvent>& type)
{
    type.Define<ClientEventBase>({FIELD(Status, .Json = "status")});
}

void MetaTutorialStep::Describe(Lib::Engine::TypeBuilder<MetaTutorialStep>& type)
{
    type.Define<ClientEventBase>({
        FIELD(Step, .Json = "tutorial_step"),
        FIELD(Status, .Json = "status"),
    });
}

void Describe(Lib::Engine::EnumBuilder<MetaTutorialInterrupt::InterruptReason>& values)
{
    values.Define({VALUE(NoBattleServer), VALUE(AppQuit)});
}

void MetaTutorialInterrupt::Describe(Lib::Engine::TypeBuilder<MetaTutorialInterrupt>& type)
{
    type.Define<ClientEventBase>({
        FIELD(ScriptId, .Json = "script_id"),
        FIELD(Reason, .Json = "reason"),
    });
}

void ChatMessageSent::Describe(Lib::Engine::TypeBuilder<ChatMessageSent>& type) { type.Define<ClientEventBase>({}); }

void Describe(Lib::Engine::EnumBuilder<MicroLeagueEvent::EventType>& values)
{
    values.Define({VALUE(Start, "start"), VALUE(Finish, "finish")});
}

void MicroLeagueEvent::Describe(Lib::Engine::TypeBuilder<MicroLeagueEvent>& type)
{
    type.Define<ClientEventBase>({
        FIELD(Type, .Json = "event_type"),
        FIELD(LeaguePoints, .Json = "abs_points"),
        FIELD(OpponentsLeaguePoints, .Json = "opponents_abs_points"),
        FIELD(AverageLeaguePoint, .Json = "avg_glory_points"),
        FIELD(Size, .Json = "size"),
        FIELD(DurationDays, .Json = "length"),
        FIELD(EndPlace, .Json = "place"),
        FIELD(Points, .Json = "points"),
        FIELD(OpponentPoints, .Json = "opponents_points"),
        FIELD(League, .Json = "league"),
    });
}

}
