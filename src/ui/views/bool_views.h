/*
 * Each class takes a bool through Init and picks one of two stored values or states from it. Most
 * reach a component of their own node through GetComponent; the others switch nodes or pass a
 * colour on to further views. None of them keeps the bool, and the swap methods only exchange the
 * two stored values. After a swap the old look therefore stays until Init is called again.
 */
#pragma once

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/selectable.h"
#include "engine/ui/graphics/four_color_gradient.h"
#include "engine/ui/graphics/image.h"
#include "ui/effects/ui_scale_animation.h"
#include "ui/views/a_single_component_view.h"
#include "ui/views/initializable_ref.h"

// Binders that choose between two looks.

namespace Lib::Engine::UI::View
{

// With the default values true gives alpha 1 and false gives 0. Only the alpha is set; the node
// itself is not switched off.
class BoolToCanvasGroupAlphaView final : public ASingleComponentView<CanvasGroup>, public IInitializable<bool>
{
public:
    void Init(const bool& value) override { GetComponent().SetAlpha(value ? _trueValue : _falseValue); }
    void SwapValues() { std::swap(_falseValue, _trueValue); }

    static void Describe(TypeBuilder<BoolToCanvasGroupAlphaView>& type);

private:
    float _falseValue = 0;
    float _trueValue = 1;
};

// It drives no component itself: the chosen colour goes to the targets of _color, so one bool can
// recolour several views. Targets that take no Color are skipped there.
class BoolToColorConvertor final : public SceneBehaviour, public IInitializable<bool>
{
public:
    void Init(const bool& value) override { _color.Init(value ? _trueColor : _falseColor); }
    void SwapColors() { std::swap(_trueColor, _falseColor); }

    static void Describe(TypeBuilder<BoolToColorConvertor>& type);

private:
    Color _trueColor = Color::White();
    Color _falseColor = Color::Black();
    ColorInitializableRef _color;
};

class BoolToSceneNodeActiveView final : public SceneBehaviour, public IInitializable<bool>
{
public:
    // The comparison works as an exclusive or: with _negate unset true switches the node on, and
    // with _negate set true switches it off and false switches it on. The other binders with a
    // _negate field use the same test.
    void Init(const bool& value) override { Node().SetActive(value != _negate); }

    static void Describe(TypeBuilder<BoolToSceneNodeActiveView>& type);

private:
    bool _negate = false;
};

// Unlike BoolToSceneNodeActiveView it leaves its own node alone and switches two others, which
// must both be set.
class BoolToSceneNodeSwitcherView final : public SceneBehaviour, public IInitializable<bool>
{
public:
    void Init(const bool& value) override;
    void Swap() { std::swap(_trueNode, _falseNode); }

    static void Describe(TypeBuilder<BoolToSceneNodeSwitcherView>& type);

private:
    Ref<SceneNode> _trueNode;
    Ref<SceneNode> _falseNode;
};

// Particles are born in that colour too.
class BoolToGraphicColorView final : public ASingleComponentView<Graphic>, public IInitializable<bool>
{
public:
    void Init(const bool& value) override;
    void SwapColors() { std::swap(_trueColor, _falseColor); }

    static void Describe(TypeBuilder<BoolToGraphicColorView>& type);

private:
    Color _trueColor = Color::White();
    Color _falseColor = Color::Black();
};

class BoolToImageSpriteView final : public ASingleComponentView<Image>, public IInitializable<bool>
{
public:
    void Init(const bool& value) override { GetComponent().SetSprite(value ? _trueSprite : _falseSprite); }
    void SwapSprites() { std::swap(_trueSprite, _falseSprite); }

    static void Describe(TypeBuilder<BoolToImageSpriteView>& type);

private:
    // Both start empty, so a side that is never set hands an empty reference to SetSprite.
    Ref<Sprite> _trueSprite;
    Ref<Sprite> _falseSprite;
};

// Not final, because BoolToInteractibleView derives from it and adds nothing but its own
// description.
class BoolToSelectableInteractableView : public ASingleComponentView<Selectable>, public IInitializable<bool>
{
public:
    void Init(const bool& value) override { GetComponent().SetInteractable(value != _negate); }

    static void Describe(TypeBuilder<BoolToSelectableInteractableView>& type);

private:
    bool _negate = false;
};

// the same by another name
class BoolToInteractibleView final : public BoolToSelectableInteractableView
{
public:
    static void Describe(TypeBuilder<BoolToInteractibleView>& type);
};

// Both sizes start at {1, 1}, so the two states look alike until at least one of them is set.
class BoolToSizeView final : public ASingleComponentView<RectTransform>, public IInitializable<bool>
{
public:
    void Init(const bool& value) override { GetComponent().SetSizeDelta(value ? _trueSize : _falseSize); }

    static void Describe(TypeBuilder<BoolToSizeView>& type);

private:
    Vector2 _trueSize{1, 1};
    Vector2 _falseSize{1, 1};
};

// The corners are handed over as one set, so a corner that should not change needs the same colour
// in both fields.
class BoolToUIGradientColorsView final : public ASingleComponentView<FourColorGradient>, public IInitializable<bool>
{
public:
    void Init(const bool& value) override { GetComponent().SetColors(value ? _trueColors : _falseColors); }
    void SwapColors() { std::swap(_trueColors, _falseColors); }

    static void Describe(TypeBuilder<BoolToUIGradientColorsView>& type);

private:
    FourColorGradient::Corners _trueColors;
    FourColorGradient::Corners _falseColors;
};

// A pulse that plays already goes on undisturbed.
class BoolToUIScaleAnimationView final : public ASingleComponentView<UIScaleAnimation>, public IInitializable<bool>
{
public:
    void Init(const bool& value) override { value != _negate ? GetComponent().Play(false) : GetComponent().Stop(); }

    static void Describe(TypeBuilder<BoolToUIScaleAnimationView>& type);

private:
    bool _negate = false;
};

}
