#pragma once

#include "engine/assets/ref.h"
#include "engine/loop/frame_clock.h"
#include "engine/render/render_pipeline.h"
#include "tools/art/picture/picture_text.h"
#include "tools/art/picture/shot.h"

namespace Lib::Art
{

// Sets up what a picture's text says, in the middle of the content step, and lets it live.
//
// - While it lasts it has the catalogue, the scenes, the screen's size and the clocks. Then all is as before.
// - Time begins at 0 and chance with one seed, so that a text always gives the same picture.
class Studio
{
public:
    Studio(Engine::AssetStore& content, const PictureText& text);

    // At so many seconds after the text's moment; never earlier than the last one.
    Shot Take(double seconds);

    // the content that it looks at
    static std::vector<std::string> NeedsOf(const PictureText& text);

private:
    class Loan
    {
    public:
        explicit Loan(Engine::AssetStore& content);
        Loan(const Loan&) = delete;
        Loan& operator=(const Loan&) = delete;
        ~Loan();

        void Open(const std::string& scene);

    private:
        Engine::AssetStore& _content;
        std::string _scene;
        Engine::FrameClock _clock;
        Engine::Vector2 _screen;
        Engine::Ref<Engine::RenderPipelineAsset> _pipeline;
        bool _wasAlwaysAwaited;
    };

    void PutOnStage();
    void PlaceCamera();
    void ClearBackground();
    void CloseIn();
    void RunUntil(double seconds);
    Shot Draw() const;

    PictureText _text;
    Loan _loan;
    Engine::RenderPipelineAsset _pipeline;
    Engine::Ref<Engine::Camera> _camera;
    Engine::Ref<Engine::SceneNode> _place; // none for a scene
    int _steps = 0;
};

}
