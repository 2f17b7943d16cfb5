#pragma once

#include "engine/ui/canvas/graphic.h"
#include "engine/ui/layout/layout.h"
#include "engine/ui/layout/rect_alignment.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Lib::Engine
{

class FieldView;
class Font;
class TextMaterial;
class TypesetText;
struct TextCaret;
struct TextFrame;
struct TextStyle;

enum class FontStyles : std::uint8_t
{
    Normal = 0,
    Bold = 1,
    Upper = 2,
    BoldUpper = Bold | Upper
};

void Describe(EnumBuilder<FontStyles>& values);

// Shows a text in the rectangle of its node, in one of the theme's styles; what is set on the label overrides that. The
// text may hold tags (see text/markup.h), and shrinks to fit (text/text_lines.h).
//
// All answers are right at once, before any frame is drawn. A server opens no font: there a text takes no room.
class TextLabel : public Graphic, public ILayoutElement
{
public:
    TextLabel();
    ~TextLabel() override;

    const std::string& Caption() const { return _caption; }
    void SetCaption(std::string_view caption);

    // Setting it also gives the label the style's colour.
    const std::string& Style() const { return _style; }
    void SetStyle(std::string name);

    // the largest size, in units
    float FontSize() const;
    void SetFontSize(float size) { Change(_size, size); }

    void SetAutoSize(bool hasAutoSize) { Change(_hasAutoSize, hasAutoSize); }

    void SetFontStyles(FontStyles styles);
    void SetAlignment(RectAlignment alignment) { Change(_alignment, alignment); }

    // its own, or else the style's
    Ref<TextMaterial> FontMaterial() const;

    // Off, every character is shown: for other people's texts.
    bool IsRich() const { return _isRich; }
    void SetRich(bool isRich) { Change(_isRich, isRich); }

    void SetRightToLeft(bool isRightToLeft) { Change(_isRightToLeft, isRightToLeft); }

    // It is no mistake when this text ends in "…".
    bool MayCut() const { return _mayCut; }

    // of the unbroken text; at the present width
    float PreferredWidth() const;
    float PreferredHeight() const;
    LayoutSizes Measure(RectAxis axis) override;

    // What a player sees: no tags, and a line break wherever a line ends.
    std::string ShownText() const;
    float ShownSize() const;
    Rect LetterBounds() const; // in the node's space, from capitals to baseline
    bool IsCut() const;
    bool HasBrokenWord() const;
    bool HasBox() const;

    // For an input field. From the first call on the label has one line without tags, which scrolls to the caret.
    void ShowAsField(const TextCaret& caret, bool showsCaret);
    std::size_t CharacterAt(float localX) const;

    static void Describe(TypeBuilder<TextLabel>& type);

protected:
    void FillMesh(MeshBuilder& mesh) override;
    void OnResized(RectAxes axes) override;

private:
    template <class Member, class T>
    void Change(Member& member, const T& value)
    {
        if (std::exchange(member, value) != value)
            NoteChange();
    }

    void NoteChange();
    void MarkLayoutIfOutgrown(RectAxis axis);
    void TakeWrittenMembers();

    const TextStyle& Defaults() const;
    TextFrame Frame() const;
    TypesetText& Shaped() const;
    const TypesetText& Placed() const;

    std::string _caption;
    std::string _style = "body";
    RectAlignment _alignment = RectAlignment::MiddleCenter;
    bool _isRich = true;
    bool _mayCut = false;
    bool _isRightToLeft = false;
    bool _hasAutoSize = true;
    bool _isBold = false;

    // none: as the style says
    Ref<Font> _font;
    Ref<TextMaterial> _textMaterial;
    std::optional<float> _size;
    std::optional<float> _minSize;
    std::optional<bool> _wraps;
    std::optional<bool> _isUpper;

    mutable std::unique_ptr<TypesetText> _typeset; // made at first need
    std::unique_ptr<FieldView> _field;
    Vector2 _measured{LayoutSizes::NotSet}; // what a layout was told and still relies on
};

}
