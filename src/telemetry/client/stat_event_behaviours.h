#pragma once

// Components by which a file has its buttons, toggles and popups reported. They are silent in a process without the
// client's telemetry.

#include "engine/assets/asset.h"
#include "engine/base/event_list.h"
#include "engine/scene/scene_behaviour.h"
#include "engine_support/scene/interface_object_ref.h"
#include "telemetry/client/i_reason_holder.h"

#include <string>

namespace Lib::Engine
{

class AssetStore;

}

namespace App::Statistics::Client
{

// A kind of button: its name is all it has.
class ButtonTypeObject final : public Lib::Engine::Asset
{
public:
    // Puts the names of the preloaded ones on the clipboard, one in each line, and logs them.
    static void CopyNames(Lib::Engine::AssetStore& content);

    static void Describe(Lib::Engine::TypeBuilder<ButtonTypeObject>& type);
};

struct ButtonExtensions
{
    // the control's button type if it reports its clicks, else its node's name
    static std::string GetNameForAnalytics(const Lib::Engine::Component& control);

    // the reason of a route that the control opens
    static std::string GetReasonForAnalytics(const Lib::Engine::Component& control);
};

class AStatEventBehaviour : public Lib::Engine::SceneBehaviour
{
public:
    // the node's name where it is blank
    std::string ButtonId;

    // empty without a type
    std::string ButtonTypeString() const;

    static void Describe(Lib::Engine::TypeBuilder<AStatEventBehaviour>& type);

protected:
    void Report();

private:
    void OnCreated() override;
    void OnStarted() override;

    Lib::Engine::Ref<ButtonTypeObject> _buttonType;
    // The route that is told that this control opens it. Without one, that on the same node.
    Lib::Engine::InterfaceObjectRef<Lib::Engine::UI::Routing::IReasonHolder> _autoFillReasonFor;
};

class ButtonClickStatEventBehaviour final : public AStatEventBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ButtonClickStatEventBehaviour>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _listening.Dispose(); }
    void OnClick() { Report(); }

    Lib::Engine::Subscription _listening;
};

// Reports each ticking as a click.
class ToggleSelectedStatEventBehaviour final : public AStatEventBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ToggleSelectedStatEventBehaviour>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _listening.Dispose(); }
    void OnValueChanged(bool isTicked);

    Lib::Engine::Subscription _listening;
};

// Reports a popup as shown for as long as it is on.
class PopupShownStatEventBehaviour final : public Lib::Engine::SceneBehaviour
{
public:
    static void Describe(Lib::Engine::TypeBuilder<PopupShownStatEventBehaviour>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;

    std::string _popupId;
};

}
