/*
 * Builds the world that a picture's text asks for, runs it in fixed steps and draws it. The
 * constructor borrows the engine's global state, opens the scene or stage, runs to the text's
 * moment and only then places the camera, so that it aims at the thing as it stands at that
 * moment. Each Take runs the same world further, draws it and finishes the pixels. Loan holds what
 * was borrowed and puts it back when the Studio ends.
 */
#include "tools/art/picture/studio.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/load_hooks.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/device/screen.h"
#include "engine/loop/frame_loop.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/renderer.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

using namespace Lib::Engine;

namespace Lib::Art
{

namespace
{

constexpr int stepsPerSecond = 60;
constexpr int samples = 4;

constexpr int shadowMapSize = 1024; // times the scale

// as shares of a picture's shorter side
constexpr float edgeWidth = 0.024f;
constexpr float closeOutline = 0.007f;

// All but drawing, sound and input.
FrameLoop SilentLoop()
{
    // A changed copy of the default loop. RunUntil steps through many frames for one picture, and
    // drawing is done by Draw alone.
    auto loop = DefaultLoop();
    for (auto& phase : loop.Phases)
        std::erase_if(phase.Steps, [](auto& step) {
            return step.Kind == StepKind::SystemEvents || step.Kind == StepKind::Audio ||
                   step.Kind == StepKind::Drawing;
        });
    return loop;
}

// A still is drawn at twice its size and shrunk. A film has dozens of frames, and none is looked at for long.
int ScaleOf(const PictureText& text) { return text.IsFilm() ? 1 : 2; }

std::vector<Renderer*> RenderersBelow(const SceneNode& node)
{
    std::vector<Renderer*> renderers;
    node.FindComponentsBelow(renderers, true);
    return renderers;
}

// Colours and properties are paired by index, so there may be three at most. An empty dye changes
// no colour. The block is fetched, changed and set again, so that its other values stay.
void Dye(const SceneNode& node, std::span<const Color> dye)
{
    constexpr std::array properties{"_DyeR", "_DyeG", "_DyeB"};
    for (auto* renderer : RenderersBelow(node))
    {
        auto block = renderer->Block();
        for (std::size_t i = 0; i < dye.size(); ++i)
            block.SetColor(ShaderPropertyId(properties[i]), dye[i]);
        renderer->SetBlock(block);
    }
}

}

// The initialisers save the old values, and two of them set the new one in the same step: an empty
// clock, so that time starts at 0, and awaiting switched on.
Studio::Loan::Loan(AssetStore& content)
    : _content(content),
      _clock(std::exchange(CurrentFrameClock(), {})),
      _screen(Screen::Width, Screen::Height),
      _pipeline(RenderPipelineAsset::Active),
      _wasAlwaysAwaited(std::exchange(BakedAsset::IsAlwaysAwaited, true))
{
    Catalogue::Start(content);
}

// The address is kept before the scene is opened, so the destructor knows it even if the opening
// throws.
void Studio::Loan::Open(const std::string& scene) { OpenScene(_scene = scene); }

Studio::Loan::~Loan()
{
    // The outline is global and would otherwise keep the width that this picture set.
    UseOutline(View::Battle);
    DestroyAllScenes();
    Catalogue::Stop();

    // a scene that was open has left the store, and the rest of the content step needs it as it was
    if (!_content.Find(_scene) && _content.Load(_scene))
        _content.Find(_scene)->VisitObjects([](Object& part) { RunPrepare(Resolve(&part, *TypeOf<Object>().Type)); });

    CurrentFrameClock() = _clock;
    Screen::Width = _screen.x, Screen::Height = _screen.y;
    RenderPipelineAsset::Active = _pipeline;
    BakedAsset::IsAlwaysAwaited = _wasAlwaysAwaited;
}

// If anything below throws, the finished _loan is still destroyed and puts the globals back. That
// holds only while all borrowing is done by Loan or undone in its destructor.
Studio::Studio(AssetStore& content, const PictureText& text) : _text(text), _loan(content)
{
    RequireGraphics();
    // Before the scene opens, so that whatever draws on chance while it starts gets the same
    // numbers each time.
    Random::Reseed(1);
    const int scale = ScaleOf(text);
    // The size that is drawn, not the one that is delivered: a still of 256 by 256 is drawn at 512
    // by 512, a film's frame at 256 by 256.
    Screen::Width = float(text.Width * scale), Screen::Height = float(text.Height * scale);

    auto* file = content.Files().Find(text.Shown);
    if (!file || file->Kind == ContentKind::Asset)
        throw FormatError("There is no blueprint or scene " + text.Shown + ".");
    const bool isScene = file->Kind == ContentKind::Scene;
    // A scene counts as a battle whatever stage the text names, and so has shadows and the actors'
    // usual outline.
    const View view = isScene ? View::Battle : text.Stage;

    _pipeline.Samples = samples;
    _pipeline.ShadowMapSize = view == View::Battle ? shadowMapSize * scale : 0;
    _pipeline.HasSoftShadows = true;
    RenderPipelineAsset::Active = &_pipeline;
    UseOutline(view);

    _loan.Open(isScene ? text.Shown : StageAddress(view));
    _camera = Camera::Main();
    if (!_camera)
        throw FormatError("The scene has no main camera.");
    if (!isScene)
        PutOnStage();
    // Runs up to the text's moment, with one frame of no length first, so that everything has
    // started and taken its pose before it is measured.
    RunUntil(0);
    PlaceCamera();
    // Scenes and films keep their background; only a still of a blueprint becomes transparent.
    if (!isScene && !text.IsFilm())
        ClearBackground();

    // the first round may be too small to measure well
    for (int round = 0; round < 2 && text.FilledShare > 0; ++round)
        CloseIn();
}

// The text alone doesn't tell a scene from a blueprint, so the stage is named in either case.
std::vector<std::string> Studio::NeedsOf(const PictureText& text) { return {text.Shown, StageAddress(text.Stage)}; }

void Studio::PutOnStage()
{
    _place = &MakeNode("Exhibit");
    TurnToViewer(*_place, _text.Stage, _text.Turn);
    Instantiate(LoadNow<SceneNode>(_text.Shown), _place.Get());
    Dye(*_place, _text.Dye);
}

void Studio::PlaceCamera()
{
    // The text's own camera goes first. A scene without one keeps its camera untouched, as _place
    // is set only for a blueprint.
    if (auto& own = _text.Camera)
    {
        _camera->GetTransform().SetPosition(own->Position);
        _camera->GetTransform().LookAt(own->Target);
        _camera->FieldOfView = own->FieldOfView.value_or(_camera->FieldOfView);
    }
    else if (_place)
    {
        // a pose may reach beyond the bounds at rest
        const auto bounds = BoundsBelow(*_place);
        // If CloseIn follows, half as much room again is left, because it can only measure what is
        // inside the picture.
        Aim(*_camera, {bounds.Center, bounds.Extents * (_text.FilledShare > 0 ? 1.5f : 1)}, _text.Stage);
    }
}

void Studio::ClearBackground()
{
    // With alpha 0 behind the thing, Covered finds the thing alone. The stage's nodes that have a
    // renderer are switched off; the exhibit stays and loses only its blob.
    _camera->Background = {0, 0, 0, 0};
    for (auto& root : ActiveScene()->Roots())
        for (auto* renderer : RenderersBelow(*root))
            if (root.get() == _place.Get())
                renderer->BlobRadius = 0;
            else
                renderer->Node().SetActive(false);
}

void Studio::CloseIn()
{
    const auto shot = Draw();
    const auto area = shot.Covered();
    if (!area)
        throw FormatError("The picture is empty.");

    auto& place = _camera->GetTransform();
    // Taken before the camera changes, as the ray depends on its present place and lens.
    const auto middle =
        _camera->ScreenPointToRay(Vector2(area->X, area->Y) + Vector2(area->Width, area->Height) / 2.0f);
    const Vector2 shares = Vector2(area->Width, area->Height) / Vector2(shot.Width, shot.Height);
    // The side that fills more decides. A thing over 0.45 of the width with a wanted share of 0.9
    // gives 0.5, so half as much is seen; above 1 the view widens.
    const float zoom = std::max(shares.x, shares.y) / _text.FilledShare;
    if (_camera->IsOrthographic)
    {
        place.SetPosition(middle.Origin - middle.Direction * _camera->Near);
        _camera->OrthographicSize *= zoom;
        // Twice the size is the height that is seen, so the outline keeps its share of the picture
        // however near the camera is. At a size of 1 it is 0.014.
        UseOutline(2 * _camera->OrthographicSize * closeOutline);
        return;
    }
    place.LookAt(place.Position() + middle.Direction);
    // What is seen grows with the tangent of half the angle, not with the angle. 60 degrees and a
    // zoom of 0.5 give about 32, not 30. The camera turns but stays in its place.
    _camera->FieldOfView = 2 * glm::degrees(std::atan(std::tan(glm::radians(_camera->FieldOfView / 2)) * zoom));
}

void Studio::RunUntil(double seconds)
{
    const auto usual = CurrentLoop();
    InstallLoop(SilentLoop());
    // _steps goes on from call to call, so an earlier time runs nothing and shows the present
    // state. For 0.5 seconds in all, steps 0 to 30 are run, the first without any time passing.
    for (; _steps <= RoundTo<int>((_text.Moment + seconds) * stepsPerSecond); ++_steps)
        RunFrame(_steps > 0 ? 1.0 / stepsPerSecond : 0);
    InstallLoop(usual);
}

Shot Studio::Draw() const
{
    // The scene has been running and may have destroyed its camera since the constructor found it.
    if (!_camera)
        throw FormatError("The scene's camera has ended.");
    return {_camera->PixelWidth(), _camera->PixelHeight(), TakePicture(*_camera)};
}

Shot Studio::Take(double seconds)
{
    RunUntil(seconds);
    auto shot = Draw();
    // Measured on the large picture: a still of 256 gets an edge of 0.024 * 512, about 12 pixels,
    // which is about 6 once it is halved.
    if (_text.HasEdge)
        shot.AddEdge(edgeWidth * float(std::min(shot.Width, shot.Height)));
    return ScaleOf(_text) > 1 ? shot.Halved() : shot;
}

}
