#pragma once

#include "engine/base/event_list.h"
#include "engine/ui/text_label.h"

#include <string>
#include <vector>

// Small behaviours that stand beside a control, and work for as long as they are on.

namespace Lib::Engine::UI::Elements
{

// Writes the value of its node's slider.
class SliderValueToText final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<SliderValueToText>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _listener.Dispose(); }
    void Show(float value);

    Ref<TextLabel> _text;
    std::string _format = "{0}";
    Subscription _listener;
};

// Switches other nodes on and off with itself.
class SyncActiveState final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<SyncActiveState>& type);

private:
    void OnEnabled() override { Switch(true); }
    void OnDisabled() override { Switch(false); }
    void Switch(bool isActive);

    std::vector<Ref<SceneNode>> _objects;
};

// What its node's button does. A subclass that overrides one of the callbacks calls this one's too.
class AButtonAction : public SceneBehaviour
{
public:
    virtual void OnClick() = 0;

    static void Describe(TypeBuilder<AButtonAction>& type);

protected:
    void OnEnabled() override;
    void OnDisabled() override { _listener.Dispose(); }

private:
    Subscription _listener;
};

class OpenUrlButton final : public AButtonAction
{
public:
    void OnClick() override;

    static void Describe(TypeBuilder<OpenUrlButton>& type);

private:
    std::string _url;
};

}
