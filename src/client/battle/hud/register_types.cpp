#include "client/battle/hud/register_types.h"

#include "client/battle/hud/controls/action_buttons.h"
#include "client/battle/hud/controls/cancel_ability_zone.h"
#include "client/battle/hud/controls/consumable_button.h"
#include "client/battle/hud/controls/input_markers.h"
#include "client/battle/hud/controls/joystick_ability_button.h"
#include "client/battle/hud/controls/joystick_view.h"
#include "client/battle/hud/controls/key_tag.h"
#include "client/battle/hud/controls/timer_views.h"
#include "client/battle/hud/feed/feed_views.h"
#include "client/battle/hud/feed/hud_notification_presenter.h"
#include "client/battle/hud/result/match_result_view.h"
#include "client/battle/hud/tutorial/stage_followers.h"
#include "client/battle/hud/tutorial/tutorial_helpers.h"
#include "client/battle/hud/tutorial/tutorial_messages.h"
#include "client/battle/hud/widgets/debug_views.h"
#include "client/battle/hud/widgets/floating_text_views.h"
#include "client/battle/hud/widgets/health_bar_view.h"
#include "client/battle/hud/widgets/high_latency_warning_view.h"
#include "client/battle/hud/widgets/inventory_view.h"
#include "client/battle/hud/widgets/on_screen_arrow.h"
#include "client/battle/hud/widgets/status_icons.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/register_types.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

template <class... T>
static void Add(TypeTable& types)
{
    (types.Add<T>(), ...);
}

void RegisterHudTypes(TypeTable& types)
{
    Add<JoystickButton, BaseAbilityButton, AbilityButton, JoystickAbilityButton, ConsumablesPanel, KeyTag,
        SettingButton, InteractiveCastingProgressView, CastingTimerView>(types);
    ECS::AddNodeComponents<JoystickView, CancelAbilityZone, AttackButton, SkillButton, ManeuverButton, ConsumableButton,
                           ExitAstralWorldButton, SwitchWeaponButton, DebugSkillButton, SpectatorButtons,
                           InteractiveCastingTimerView, AstralWorldAutoExitTimer, CharacterControlView,
                           TagAstralWorldInput, TagRealWorldInput, TagSpectatorInput, TagHiddenDuringSpectatorInput>(
        types);

    Add<InventoryViewItem, InventoryView, HighLatencyWarningView, DebugPanel, DebugDisconnectView, HealthBarView,
        TeammateStatusIcon, StatusItemButtonView, StatusContainerProxy, OnScreenArrow, OnScreenArrowTeammate,
        SimpleFloatingTextView, HpFloatingTextView, StatusFloatingTextView, AWordFloatingTextView, MissFloatingTextView,
        ImmuneFloatingTextView>(types);

    Add<KillView, DiffView, MonsterSpawnView, ItemSpawnView, HudNotificationPresenter::NotificationSlotSettings,
        HudNotificationPresenter>(types);

    Add<AMatchEndView, MatchEquipmentResultView, MatchResultView>(types);

    Add<TutorialBanner, TutorialText, ATutorialStageFollower, TutorialAnimation, TutorialHudElement,
        TutorialAimingModeEnforcer, TutorStageButton, TutorialPointerToTarget, JoystickButtonListener,
        HideInBattleTutorial>(types);
}

}
