#include "engine/ui/controls/input_field.h"

#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/loop/guard.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/pointers.h"
#include "engine/ui/text_label.h"

namespace Lib::Engine
{

static constexpr double blinkSeconds = 1;

void InputField::SetContent(std::string_view text)
{
    _editor.SetText(text);
    const auto line = ToUtf8(_editor.Text());
    const bool isOther = std::exchange(_text, line) != line;
    Show();
    if (isOther)
        Tell(_onValueChanged);
}

void InputField::OnEnabled()
{
    Selectable::OnEnabled();
    _editor.SetText(_text);
    Show();
}

void InputField::OnDisabled()
{
    StopEditing();
    Selectable::OnDisabled();
}

void InputField::OnSelect()
{
    Selectable::OnSelect();
    if (!TakesInput())
        return;
    _keyboard.emplace();
    _textBefore = _text;
    _blinkStart = Clock::UnscaledNow();
    _editor.MoveCaret(_editor.Text().size());
    Show();
    Tell(_onSelected);
}

void InputField::OnDeselect()
{
    Selectable::OnDeselect();
    if (IsEditing() && !TakesInput())
        return StopEditing();

    // what was typed in this frame came before the press
    Ref<InputField> self = this;
    ReadKeys();
    if (self && IsEditing())
        EndEditing();
    if (self && IsOn())
        Tell(_onDeselected);
}

void InputField::OnPointerDown(PointerEvent& event)
{
    Selectable::OnPointerDown(event);
    PutCaretUnder(event, false);
}

void InputField::OnDrag(PointerEvent& event) { PutCaretUnder(event, true); }

void InputField::PutCaretUnder(const PointerEvent& event, bool selects)
{
    if (!IsEditing() || !_label || !event.IsMain())
        return;
    _editor.MoveCaret(_label->CharacterAt(RectOf(*_label).PointInRect(event.Position).x), selects);
    _blinkStart = Clock::UnscaledNow();
    Show();
}

void InputField::OnUpdate()
{
    if (!IsEditing())
        return;
    Show();
    ReadKeys();
}

void InputField::ReadKeys()
{
    if (!IsEditing() || std::exchange(_readFrame, Clock::FrameNumber()) == Clock::FrameNumber())
        return;

    // a listener that fails loses no keys, and one that ends the field ends the reading
    Ref<InputField> self = this;
    for (auto& event : _keyboard->Events())
        if (self && IsEditing() && event.Kind != InputKind::KeyUp)
            Guard(nullptr, [&] { TakeKey(event); });
}

void InputField::TakeKey(const InputEvent& event)
{
    Ref<InputField> self = this;
    if (event.Key == Key::Escape)
        SetContent(_textBefore);
    if (event.Key == Key::Escape || event.Key == Key::Enter)
    {
        if (self && IsEditing())
            EndEditing();
        if (self)
            Guard(nullptr, [&] { _onEndKey.Raise(event.Key); });
        // so that the next press begins anew
        if (self && !IsEditing() && Pointers::Selected() == &Node())
            Pointers::SetSelected(nullptr);
        return;
    }

    _editor.Limit = _limit;
    _editor.IsReadOnly = _isReadOnly;
    _editor.Take(event);
    _blinkStart = Clock::UnscaledNow();
    SetContent(ToUtf8(_editor.Text()));
}

void InputField::EndEditing()
{
    StopEditing();
    Guard(nullptr, [&] { Tell(_onEndEdit); });
}

void InputField::StopEditing()
{
    _keyboard.reset();
    Show();
}

void InputField::Show()
{
    if (_placeholder)
        _placeholder->SetEnabled(_text.empty());
    if (!_label)
        return;
    const bool isLit = std::fmod(Clock::UnscaledNow() - _blinkStart, blinkSeconds) < blinkSeconds / 2;
    _label->ShowAsField(IsEditing() ? _editor.Caret() : TextCaret(), IsEditing() && isLit);
    _label->SetCaption(_text);
}

void InputField::Describe(TypeBuilder<InputField>& type)
{
    type.Define<Selectable>({
        FIELD(_text, .Json = "text"),
        FIELD(_limit, .Json = "limit"),
        FIELD(_isReadOnly, .Json = "readOnly"),
        FIELD(_label, .Json = "label", .Required = true),
        FIELD(_placeholder, .Json = "placeholder"),
    });
}

}
