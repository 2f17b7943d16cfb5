#pragma once

#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{

// For components that are on, on the node of a canvas group or below it.
class ICanvasGroupListener
{
public:
    // CanvasGroup::AllowsInteraction or GreysControls may have another answer now.
    virtual void OnCanvasGroupChanged() = 0;

protected:
    ~ICanvasGroupListener() = default;
};

// Fades its node with all below it, and decides whether taps reach them. A disabled group has no effect.
class CanvasGroup : public SceneBehaviour
{
public:
    // Alphas multiply downward. What has 0 is invisible, and still blocks hits.
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) { _alpha = alpha; }

    // Off disables every selectable below.
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable);

    // Off lets hits through.
    bool BlocksHits() const { return _blocksHits; }
    void SetBlocksHits(bool blocksHits) { _blocksHits = blocksHits; }

    // No enabled group on the node or above it forbids it.
    static bool AllowsInteraction(const SceneNode& node);

    // One that forbids it also has controls look disabled. Not so one that only holds input back while it fades.
    static bool GreysControls(const SceneNode& node);
    void SetGreysControls(bool greysControls);

    static void Describe(TypeBuilder<CanvasGroup>& type);

private:
    void OnEnabled() override { TellListeners(); }
    void OnDisabled() override { TellListeners(); }
    void TellListeners();

    float _alpha = 1;
    bool _isInteractable = true;
    bool _blocksHits = true;
    bool _greysControls = true;
    bool _forbids = false; // as the listeners know it
};

}
