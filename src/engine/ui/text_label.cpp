/*
 * Answers what a text looks like and how much room it wants by shaping and placing it at the
 * moment of asking. Queries and FillMesh go through Placed, which calls Shaped with the caption
 * and letter rules and then lays the result out in the current Frame. Values not set on the label
 * come from the theme's style through Defaults. Setters and loading end in NoteChange, which marks
 * the mesh, and marks the layout only where the preferred size has really moved.
 */
#include "engine/ui/text_label.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/text/field_view.h"
#include "engine/ui/text/typeset_text.h"
#include "engine/ui/theme.h"

namespace Lib::Engine
{

// Looks white, but no file writes it: a label that still has it when it is read takes the colour of its style.
static constexpr Color unwrittenColor{1, 1, 1, 1.0001f};

// Keeps sizes within 1 to 1000. The test is written so that NaN fails it and gives 1.
static float UsableSize(float size) { return size >= 1 ? std::min(size, 1000.0f) : 1; }

TextLabel::TextLabel() { SetColor(unwrittenColor); }
TextLabel::~TextLabel() = default;

void TextLabel::SetCaption(std::string_view caption)
{
    if (caption == _caption)
        return;
    _caption = caption;
    NoteChange();
}

void TextLabel::SetStyle(std::string name)
{
    Change(_style, name);
    SetColor(Defaults().Color);
}

float TextLabel::FontSize() const { return UsableSize(_size.value_or(Defaults().Size)); }

// Normal is a setting too: it writes false into _isUpper, where an empty value would follow the
// style. So a label in a style with Upper set loses its capitals.
void TextLabel::SetFontStyles(FontStyles styles)
{
    Change(_isBold, styles == FontStyles::Bold || styles == FontStyles::BoldUpper);
    Change(_isUpper, styles == FontStyles::Upper || styles == FontStyles::BoldUpper);
}

Ref<TextMaterial> TextLabel::FontMaterial() const { return _textMaterial ? _textMaterial : Defaults().Material; }

float TextLabel::PreferredWidth() const { return Shaped().PreferredWidth(Frame()); }
float TextLabel::PreferredHeight() const { return Shaped().PreferredHeight(Frame()); }

// What is returned here is also kept in _measured, for MarkLayoutIfOutgrown to compare with later.
LayoutSizes TextLabel::Measure(RectAxis axis)
{
    Along(_measured, axis) = axis == RectAxis::Horizontal ? PreferredWidth() : PreferredHeight();
    return {.Min = 0, .Preferred = Along(_measured, axis)};
}

std::string TextLabel::ShownText() const { return Placed().ShownText(); }
float TextLabel::ShownSize() const { return Placed().Lines().Size(); }
bool TextLabel::IsCut() const { return Placed().Lines().IsCut(); }
bool TextLabel::HasBrokenWord() const { return Placed().Lines().HasBrokenWord(); }
bool TextLabel::HasBox() const { return Placed().HasBox(); }

Rect TextLabel::LetterBounds() const
{
    // of a field's text no more than its width is seen
    auto bounds = Placed().Bounds();
    // A rectangle squeezed to a negative width counts as 0.
    bounds.Width = std::min(bounds.Width, std::max(RectOf(*this).Size().x, 0.0f));
    return bounds;
}

void TextLabel::ShowAsField(const TextCaret& caret, bool showsCaret)
{
    if (!_field)
    {
        _field = std::make_unique<FieldView>();
        // Frame and Shaped treat a field differently, so its first call can change the size as
        // well as the picture. Later calls only move the caret and need just a new mesh.
        NoteChange();
    }
    if (_field->Caret == caret && _field->ShowsCaret == showsCaret)
        return;
    _field->Caret = caret;
    _field->ShowsCaret = showsCaret;
    MarkMesh();
}

std::size_t TextLabel::CharacterAt(float localX) const
{
    // Glyphs are placed in the unscrolled text, so a field's scroll is added to get from the
    // label's x to the text's.
    return Placed().CharacterAt(localX + (_field ? _field->Scroll() : 0));
}

void TextLabel::FillMesh(MeshBuilder& mesh)
{
    const GlyphInk ink{.Color = GetColor(), .Material = FontMaterial().Get()};
    if (_field)
        _field->Fill(mesh, Placed(), RectOf(*this).LocalRect(), ink);
    else
        AddGlyphs(mesh, Placed().Glyphs(), ink);
}

// A new width can wrap the text into more or fewer lines and so change its height. The preferred
// width is that of the unbroken text and stays.
void TextLabel::OnResized(RectAxes axes)
{
    if (Has(axes, RectAxis::Horizontal))
        MarkLayoutIfOutgrown(RectAxis::Vertical);
}

void TextLabel::NoteChange()
{
    MarkMesh();
    for (auto axis : EachAxis)
        MarkLayoutIfOutgrown(axis);
}

// A counter that keeps its number of digits costs no layout.
void TextLabel::MarkLayoutIfOutgrown(RectAxis axis)
{
    // Must be read before Measure, which overwrites the same entry. NotSet means that no layout
    // relies on a size, so there is nothing to mark.
    const float told = Along(_measured, axis);
    if (told == LayoutSizes::NotSet || told == Measure(axis).Preferred)
        return;
    // Forgetting the size keeps further changes from marking the layout again until it has
    // measured anew.
    Along(_measured, axis) = LayoutSizes::NotSet;
    Layout::Mark(*this, Only(axis));
}

// Loading fills the members without passing through the setters, so their follow-up work is done
// here once.
void TextLabel::TakeWrittenMembers()
{
    if (GetColor() == unwrittenColor)
        SetColor(Defaults().Color);
    NoteChange();
}

// An empty or unknown style name gives a default TextStyle, with size 32 and smallest size 22. The
// style is looked up at each call, not kept.
const TextStyle& TextLabel::Defaults() const
{
    static constinit const TextStyle plain;
    auto* style = Theme::Current().Styles.Find(_style);
    return style ? *style : plain;
}

TextFrame TextLabel::Frame() const
{
    const auto& style = Defaults();
    const float size = FontSize();
    const bool shrinks = _hasAutoSize && !_field;
    // MinSize never exceeds Size: a label of size 16 in a style with MinSize 22 gets 16 for both.
    // Equal sizes also mean no shrinking, as for a field.
    return {
        .Area = RectOf(*this).LocalRect(),
        .Size = size,
        .MinSize = shrinks ? std::min(UsableSize(_minSize.value_or(style.MinSize)), size) : size,
        .Wraps = _wraps.value_or(style.Wrap) && !_field,
        .Overflows = _field != nullptr,
        .Alignment = _alignment,
    };
}

TypesetText& TextLabel::Shaped() const
{
    if (!_typeset)
        _typeset = std::make_unique<TypesetText>();
    const auto& style = Defaults();
    const ShapingRules rules{
        .Letters = (_font ? _font : style.Font).Get(),
        .Markup = {.IsRich = _isRich && !_field, .IsBold = _isBold, .IsUpper = _isUpper.value_or(style.Upper)},
        .IsRightToLeft = _isRightToLeft,
    };
    // The caption and rules are handed over at every call, so no setter has to tell _typeset about
    // a change.
    _typeset->Shape(_caption, rules);
    return *_typeset;
}

const TypesetText& TextLabel::Placed() const
{
    auto& text = Shaped();
    text.Place(Frame());
    return text;
}

// BoldUpper needs no entry, being the two bits together.
void Describe(EnumBuilder<FontStyles>& values) { values.DefineBits({VALUE(Normal), VALUE(Bold), VALUE(Upper)}); }

void TextLabel::Describe(TypeBuilder<TextLabel>& type)
{
    type.Define<Graphic>({
        FIELD(_caption, .Json = "text", .IsMain = true),
        FIELD(_style, .Json = "style"),
        FIELD(_alignment, .Json = "align"),
        FIELD(_isRich, .Json = "rich"),
        FIELD(_mayCut, .Json = "mayCut"),
        FIELD(_isRightToLeft, .Json = "rightToLeft"),
        FIELD(_font, .Json = "Font"),
        FIELD(_size, .Json = "Size"),
        FIELD(_minSize, .Json = "MinSize"),
        FIELD(_hasAutoSize, .Json = "AutoSize"),
        FIELD(_wraps, .Json = "Wrap"),
        FIELD(_isBold, .Json = "Bold"),
        FIELD(_isUpper, .Json = "Upper"),
        FIELD(_textMaterial, .Json = "Material"),
    });
    type.AfterLoad<&TextLabel::TakeWrittenMembers>();
}

}
