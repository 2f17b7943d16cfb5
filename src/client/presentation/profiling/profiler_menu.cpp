#include "client/presentation/profiling/profiler_menu.h"

#include "config/app_settings/app_settings.h"
#include "engine/describe/type_builder.h"
#include "engine/input/input.h"
#include "engine/scene/copying.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine/ui/theme.h"

#include <algorithm>

namespace App::Client::Battle::Graphics::Profiling
{

using namespace Lib::Engine;

namespace
{

constexpr int ButtonsInRow = 8;
constexpr float Distance = 220;
constexpr float Margin = 20;
constexpr std::size_t FingersToOpen = 4;

}

void ProfilerMenu::OnCreated() { _root->SetActive(false); }

void ProfilerMenu::OnStarted()
{
    if (!App::Settings::AppSettings::ShouldRunClient())
        return;
    AddButtons();
    _buttonBlueprint->Node().SetActive(false);
}

Button& ProfilerMenu::AddButton(std::function<void()> buttonAction,
                                std::function<void(TextLabel& label)> updateTextAction)
{
    const int index = int(_buttons.size());
    auto& node = Instantiate(_buttonBlueprint->Node(), _root.Get());
    node.SetActive(true);
    FindRect(node)->SetAnchoredPosition(
        {float(index % ButtonsInRow) * Distance + Margin, -float(index / ButtonsInRow) * Distance - Margin});

    auto button = node.FindComponent<Button>();
    auto refresh = [label = node.FindComponentBelow<TextLabel>(true), update = std::move(updateTextAction)] {
        update(*label);
    };
    button->OnClick().Add(std::move(buttonAction));
    button->OnClick().Add(refresh);
    refresh();
    _buttons.push_back({button, refresh});
    return *button;
}

void ProfilerMenu::Add(const ProfilerToggle& toggle)
{
    AddButton(toggle.Press, [text = toggle.Text](TextLabel& label) { label.SetCaption(text()); });
}

void ProfilerMenu::AddButtons()
{
    auto& close = AddButton([this] { _root->SetActive(false); }, [](TextLabel& label) { label.SetCaption("Close"); });
    close.Node().FindComponentBelow<Image>(true)->SetColor(Theme::Color("bad"));

    Add(LogProfilingDataToggle());
    Add(FrameRateToggle());
    Add(ShadowsToggle());
    Add(CanvasToggle());
    Add(AltarsToggle());
    Add(TerrainDrawingToggle());
    Add(WaterToggle());
    Add(WaterQualityToggle());
    Add(PostEffectsToggle());
    Add(TerrainTextureToggle());
    for (int pixelsPerMeter : {10, 15, 20, 25, 30, 35})
        Add(TerrainTextureResolutionToggle(pixelsPerMeter));
    Add(SkinnedMeshesToggle());
    Add(BloomToggle());
    Add(BloomQuadsToggle());
    Add(RenderScaleToggle());
    Add(TerrainShadowsToggle());
    Add(OpaqueTextureToggle());
    Add(HideEverythingToggle());
}

void ProfilerMenu::OnUpdate()
{
    const auto touches = Input::Touches();
    const bool areHeld = touches.size() == FingersToOpen &&
                         std::ranges::all_of(touches, [](auto& touch) { return touch.Phase == TouchPhase::Held; });
    if (Input::WentDown(Key::End) || (areHeld && !_showStateChanged))
        Toggle();
    if (touches.size() < FingersToOpen)
        _showStateChanged = false;
}

void ProfilerMenu::Toggle()
{
    _showStateChanged = true;
    _root->SetActive(!_root->IsActive());
    if (_root->IsActive())
        for (auto& button : _buttons)
            button.RefreshText();
}

void ProfilerMenu::Describe(TypeBuilder<ProfilerMenu>& type)
{
    type.Define<SceneBehaviour>({FIELD(_root, .Required = true), FIELD(_buttonBlueprint, .Required = true)});
}

}
