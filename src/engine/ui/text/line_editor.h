#pragma once

#include "engine/base/delegate.h"
#include "engine/input/input_event.h"
#include "engine/ui/text/text_caret.h"

#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// Answers the character to insert at that index of the text; NUL rejects it.
using CharacterValidator = Delegate<char32_t(std::u32string_view text, int index, char32_t character)>;

// One line of text with a caret, and what keys do to it.
class LineEditor
{
public:
    int Limit = 0; // in characters; 0 for as many as a label shows
    bool IsReadOnly = false;

    // Each gets what the one before has answered.
    std::vector<CharacterValidator> Validators;

    const std::u32string& Text() const { return _text; }

    // Past limit and validators; line breaks become blanks. A caret at the end stays there.
    void SetText(std::string_view text);

    const TextCaret& Caret() const { return _caret; }
    void MoveCaret(std::size_t position, bool selects = false);

    // A character, or the press of an arrow, Home, End, Backspace, Delete or a clipboard key.
    void Take(const InputEvent& event);

private:
    void TakeKey(Key key, bool selects);
    void TakeCommand(Key key);
    void Type(char32_t character);
    void EraseSelectionOr(std::size_t neighbour);

    std::u32string _text;
    TextCaret _caret;
};

}
