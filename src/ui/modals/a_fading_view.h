#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/loop/task.h"
#include "engine/scene/scene_behaviour.h"
#include "engine_support/pooling/poolable_object.h"

#include <span>

namespace Lib::Engine
{

class Button;
class CanvasGroup;
class RectTransform;

}

namespace Lib::Engine::UI::ModalWindows
{

// A pooled view that fades its canvas group in game time, and takes input only between the fades.
//
// It has one fade at most: the next ends it, and so does the way back into the pool, where the listeners go too.
class AFadingView : public SceneBehaviour, public Pooling::ITearDown
{
public:
    void TearDown() override;

    static void Describe(TypeBuilder<AFadingView>& type);

protected:
    // `then` is called only by a fade that reaches its end. The task of any other is cancelled.
    void FadeIn(float seconds, Delegate<void()> then = {});
    Task<> FadeOut(float seconds, Delegate<void()> then = {});

    // until the fade-out begins
    void Listen(std::span<const Ref<Button>> buttons, const Delegate<void()>& onClick);

private:
    Fiber Fade(float seconds, bool isComing, Delegate<void()> then, TaskSource<> over);

    Ref<CanvasGroup> _canvasGroup;
    Ref<RectTransform> _frame; // grows with the fade; may be none

    FiberHandle _fade;
    Basis::Unsubscriber _listeners;
};

}
