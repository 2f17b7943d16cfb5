#include "engine/ui/text/line_editor.h"

#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/ui/text/markup.h"

namespace Lib::Engine
{

static std::u32string InOneLine(std::string_view text)
{
    auto characters = ToCharacters(text);
    std::ranges::replace_if(characters, [](char32_t c) { return c == '\n' || c == '\r' || c == '\t'; }, U' ');
    return characters;
}

static bool IsControl(char32_t character) { return character < ' ' || (character >= 0x7F && character < 0xA0); }

void LineEditor::SetText(std::string_view text)
{
    auto characters = InOneLine(text);
    if (characters == _text)
        return;
    const bool wasAtEnd = _caret.Position == _text.size();
    _text = std::move(characters);
    MoveCaret(wasAtEnd ? _text.size() : _caret.Position);
}

void LineEditor::MoveCaret(std::size_t position, bool selects)
{
    _caret.Position = std::min(position, _text.size());
    if (!selects)
        _caret.Anchor = _caret.Position;
}

void LineEditor::Take(const InputEvent& event)
{
    // a Cyrillic keyboard sends the letter of a command, too
    if (event.Kind == InputKind::Character && !event.IsControlHeld)
        Type(event.Character);
    else if (event.Kind == InputKind::KeyDown && event.IsControlHeld)
        TakeCommand(event.Key);
    else if (event.Kind == InputKind::KeyDown)
        TakeKey(event.Key, event.IsShiftHeld);
}

void LineEditor::TakeKey(Key key, bool selects)
{
    const auto before = std::max<std::size_t>(_caret.Position, 1) - 1;
    const auto behind = _caret.Position + 1;
    const bool leavesSelection = _caret.Selects() && !selects;
    switch (key)
    {
    case Key::Left:
        return MoveCaret(leavesSelection ? _caret.First() : before, selects);
    case Key::Right:
        return MoveCaret(leavesSelection ? _caret.End() : behind, selects);
    case Key::Home:
        return MoveCaret(0, selects);
    case Key::End:
        return MoveCaret(_text.size(), selects);
    case Key::Backspace:
        return EraseSelectionOr(before);
    case Key::Delete:
        return EraseSelectionOr(behind);
    default:
        return;
    }
}

void LineEditor::TakeCommand(Key key)
{
    if (key == Key::A)
        _caret = {.Position = _text.size(), .Anchor = 0};
    if ((key == Key::C || key == Key::X) && _caret.Selects())
        Device::WriteClipboard(ToUtf8(_text.substr(_caret.First(), _caret.Length())));
    if (key == Key::X)
        EraseSelectionOr(_caret.Position);
    if (key == Key::V)
        for (auto character : InOneLine(Device::ReadClipboard()))
            Type(character);
}

// What is rejected leaves the selection as it is.
void LineEditor::Type(char32_t character)
{
    const auto limit = Limit > 0 ? static_cast<std::size_t>(Limit) : MarkedText::MostCharacters;
    if (IsReadOnly || IsControl(character) || _text.size() - _caret.Length() >= limit)
        return;

    const auto index = _caret.First();
    auto text = _text;
    text.erase(index, _caret.Length());
    for (auto& validator : std::vector(Validators))
    {
        character = validator(text, static_cast<int>(index), character);
        if (character == 0)
            return;
    }
    _text = std::move(text.insert(index, 1, character));
    MoveCaret(index + 1);
}

void LineEditor::EraseSelectionOr(std::size_t neighbour)
{
    if (IsReadOnly)
        return;
    if (!_caret.Selects())
        MoveCaret(neighbour, true);
    _text.erase(_caret.First(), _caret.Length());
    MoveCaret(_caret.First());
}

}
