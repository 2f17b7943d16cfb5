/*
 * Turns button clicks, toggle ticks and popup visibility into calls on the client's statistics
 * facade. A control first replaces a blank id by its name, at start writes its reason into a
 * route, and while enabled listens to its button or toggle and reports what it hears. The facade
 * is looked up at every signal, so one that comes while there is no facade is dropped and not kept
 * for later.
 */
#include "telemetry/client/stat_event_behaviours.h"

#include "config/resources/resource_provider.h"
#include "core/basis/string_extension.h"
#include "engine/assets/asset_store.h"
#include "engine/base/text.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/toggle.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

#include <fmt/format.h>

namespace App::Statistics::Client
{

using namespace Lib::Engine;

void ButtonTypeObject::CopyNames(AssetStore& content)
{
    // The id is tested before the load, so assets outside the preloaded path are not loaded for
    // this list.
    std::vector<std::string> names;
    for (auto& file : content.Files().Files())
        if (file.Kind == ContentKind::Asset && file.Id.starts_with(Resources::ResourceProvider::PRELOADED_PATH))
            if (auto* type = content.Load<ButtonTypeObject>(file.Address))
                names.push_back(type->Name());

    const auto lines = fmt::to_string(fmt::join(names, "\n"));
    Lib::Basis::CopyToClipboard(lines);
    Logging::DebugLogger::Log("Copied names:\n" + lines);
}

void ButtonTypeObject::Describe(TypeBuilder<ButtonTypeObject>& type) { type.Define<Asset>({}); }

std::string ButtonExtensions::GetNameForAnalytics(const Component& control)
{
    // Looks for a click reporter only, so a toggle goes by its own name even beside a toggle
    // reporter. A click reporter without a button type gives an empty string, not the name.
    auto reporter = control.Node().FindComponent<ButtonClickStatEventBehaviour>();
    return reporter ? reporter->ButtonTypeString() : control.Name();
}

std::string ButtonExtensions::GetReasonForAnalytics(const Component& control)
{
    // A button type named Play gives Button_Play.
    return "Button_" + GetNameForAnalytics(control);
}

std::string AStatEventBehaviour::ButtonTypeString() const { return _buttonType ? _buttonType->Name() : ""; }

void AStatEventBehaviour::Report()
{
    if (auto* facade = ClientStatisticsInitializer::FindFacade())
        facade->ButtonClick(ButtonTypeString(), ButtonId);
}

void AStatEventBehaviour::OnCreated()
{
    // An id of nothing but spaces counts as blank too.
    if (Trim(ButtonId).empty())
        ButtonId = Name();
}

void AStatEventBehaviour::OnStarted()
{
    // A route set explicitly wins; the node is searched only without one, and may have none.
    auto route = _autoFillReasonFor.WeakValue() ? _autoFillReasonFor.Value()
                                                : Node().FindComponent<Lib::Engine::UI::Routing::IReasonHolder>();
    if (route)
        route->SetReason(ButtonExtensions::GetReasonForAnalytics(*this));
}

void AStatEventBehaviour::Describe(TypeBuilder<AStatEventBehaviour>& type)
{
    // ButtonId is stored under the key Name, so renaming the member leaves stored data readable
    // but changing the key does not.
    type.Define<SceneBehaviour>({FIELD(_buttonType), FIELD(_autoFillReasonFor), FIELD(ButtonId, .Json = "Name")});
    type.OnePerNode();
}

void ButtonClickStatEventBehaviour::OnEnabled()
{
    // The unchecked dereference relies on the Needs<Button> in Describe. OnDisabled disposes of
    // the subscription, so switching the component off and on does not report a click twice.
    _listening = Node().FindComponent<Button>()->OnClick().Add({this, &ButtonClickStatEventBehaviour::OnClick});
}

void ButtonClickStatEventBehaviour::Describe(TypeBuilder<ButtonClickStatEventBehaviour>& type)
{
    type.Define<AStatEventBehaviour>({});
    type.Needs<Button>();
}

void ToggleSelectedStatEventBehaviour::OnEnabled()
{
    _listening =
        Node().FindComponent<Toggle>()->OnValueChanged().Add({this, &ToggleSelectedStatEventBehaviour::OnValueChanged});
}

void ToggleSelectedStatEventBehaviour::OnValueChanged(bool isTicked)
{
    // Unticking is passed over, so moving a tick from one toggle to another reports just the new
    // one.
    if (isTicked)
        Report();
}

void ToggleSelectedStatEventBehaviour::Describe(TypeBuilder<ToggleSelectedStatEventBehaviour>& type)
{
    type.Define<AStatEventBehaviour>({});
    type.Needs<Toggle>();
}

void PopupShownStatEventBehaviour::OnEnabled()
{
    if (auto* facade = ClientStatisticsInitializer::FindFacade())
        facade->PopupShow(_popupId);
}

void PopupShownStatEventBehaviour::OnDisabled()
{
    // Sends the same id as OnEnabled, so that a hide can be matched to its show.
    if (auto* facade = ClientStatisticsInitializer::FindFacade())
        facade->PopupHide(_popupId);
}

void PopupShownStatEventBehaviour::Describe(TypeBuilder<PopupShownStatEventBehaviour>& type)
{
    type.Define<SceneBehaviour>({FIELD(_popupId)});
}

}
