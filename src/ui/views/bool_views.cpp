/*
 * Describes the binders that turn a bool into one of two looks, and holds the two Init methods
 * that take more than one step. The descriptions name the base, the fields and, where there are
 * any, the operations and the component that has to be on the node. That component is the same one
 * that the binder's GetComponent looks for, so the two must be changed together.
 */
#include "ui/views/bool_views.h"

#include "engine/particles/particle_system.h"
#include "engine/ui/graphics/canvas_particles.h"

namespace Lib::Engine::UI::View
{

void BoolToCanvasGroupAlphaView::Describe(TypeBuilder<BoolToCanvasGroupAlphaView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_falseValue), FIELD(_trueValue)});
    type.Operations({OPERATION(SwapValues)});
    type.Needs<CanvasGroup>();
}

void BoolToColorConvertor::Describe(TypeBuilder<BoolToColorConvertor>& type)
{
    type.Define<SceneBehaviour>({FIELD(_trueColor), FIELD(_falseColor), FIELD(_color)});
    type.Operations({OPERATION(SwapColors)});
}

void BoolToSceneNodeActiveView::Describe(TypeBuilder<BoolToSceneNodeActiveView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_negate)});
}

void BoolToSceneNodeSwitcherView::Init(const bool& value)
{
    // One node gets the value and the other its reverse, so whatever was on before, a single call
    // leaves just one of two different nodes switched on.
    _trueNode->SetActive(value);
    _falseNode->SetActive(!value);
}

void BoolToSceneNodeSwitcherView::Describe(TypeBuilder<BoolToSceneNodeSwitcherView>& type)
{
    // Both are required because Init dereferences them without a test.
    type.Define<SceneBehaviour>({FIELD(_trueNode, .Required = true), FIELD(_falseNode, .Required = true)});
    type.Operations({OPERATION(Swap)});
}

void BoolToGraphicColorView::Init(const bool& value)
{
    const auto& color = value ? _trueColor : _falseColor;
    GetComponent().SetColor(color);
    // GetComponent gives a Graphic, so the cast asks whether this one is a CanvasParticles. For
    // any other graphic SetColor alone is enough.
    if (auto* particles = dynamic_cast<CanvasParticles*>(&GetComponent()))
        particles->System().StartColor = color;
}

void BoolToGraphicColorView::Describe(TypeBuilder<BoolToGraphicColorView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_trueColor), FIELD(_falseColor)});
    type.Operations({OPERATION(SwapColors)});
    type.Needs<Graphic>();
}

void BoolToImageSpriteView::Describe(TypeBuilder<BoolToImageSpriteView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_trueSprite), FIELD(_falseSprite)});
    type.Operations({OPERATION(SwapSprites)});
    type.Needs<Image>();
}

void BoolToSelectableInteractableView::Describe(TypeBuilder<BoolToSelectableInteractableView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_negate)});
    type.Needs<Selectable>();
}

void BoolToInteractibleView::Describe(TypeBuilder<BoolToInteractibleView>& type)
{
    // The base is the other binder and not SceneBehaviour: _negate and the needed Selectable are
    // in its description, so nothing is listed again here.
    type.Define<BoolToSelectableInteractableView>({});
}

void BoolToSizeView::Describe(TypeBuilder<BoolToSizeView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_trueSize), FIELD(_falseSize)});
    type.Needs<RectTransform>();
}

void BoolToUIGradientColorsView::Describe(TypeBuilder<BoolToUIGradientColorsView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_trueColors), FIELD(_falseColors)});
    type.Operations({OPERATION(SwapColors)});
    type.Needs<FourColorGradient>();
}

void BoolToUIScaleAnimationView::Describe(TypeBuilder<BoolToUIScaleAnimationView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_negate)});
    type.Needs<UIScaleAnimation>();
}

}
