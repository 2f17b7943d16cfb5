#include "screens/main/registration/nickname_validator.h"

#include "engine/animation/animator.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/input_field.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;

// Ё and ё lie outside the Russian range, and are not allowed.
static bool IsCharacterAllowed(char32_t character)
{
    auto isBetween = [character](char32_t lowest, char32_t highest) {
        return character >= lowest && character <= highest;
    };
    return isBetween('0', '9') || isBetween('A', 'Z') || isBetween('a', 'z') || isBetween(U'А', U'я') ||
           character == ' ' || character == '-' || character == '_';
}

static bool HasSameNeighbour(std::u32string_view text, int index, char32_t character)
{
    auto isAt = [&](int place) { return place >= 0 && place < std::ssize(text) && text[place] == character; };
    return isAt(index - 1) || isAt(index);
}

void NicknameValidator::OnCreated()
{
    _input = Node().FindComponent<InputField>();
    _input->AddValidator({this, &NicknameValidator::ValidateInput});
    _input->OnValueChanged().Add({this, &NicknameValidator::ValueChanged});
    _input->OnEndEdit().Add({this, &NicknameValidator::EndEdit});
}

char32_t NicknameValidator::ValidateInput(std::u32string_view text, int charIndex, char32_t addedChar)
{
    if (addedChar == ERROR_CHAR)
        return ERROR_CHAR;
    if (IsCharacterAllowed(addedChar) && (addedChar != ' ' || !HasSameNeighbour(text, charIndex, ' ')))
        return addedChar;
    PlayInvalidAnimation();
    return ERROR_CHAR;
}

// Two blanks also meet when what stood between them is deleted.
void NicknameValidator::ValueChanged(const std::string& text)
{
    auto clean = text;
    clean.erase(std::unique(clean.begin(), clean.end(), [](char a, char b) { return a == ' ' && b == ' '; }),
                clean.end());
    if (clean == text)
        return;
    PlayInvalidAnimation();
    _input->SetContent(clean);
}

void NicknameValidator::EndEdit(const std::string& text) { _input->SetContent(Trim(text)); }

void NicknameValidator::PlayInvalidAnimation()
{
    if (OnInvalidChar)
        OnInvalidChar->SetTrigger(AnimatorHash("Invalid"));
}

void NicknameValidator::Describe(TypeBuilder<NicknameValidator>& type)
{
    type.Define<SceneBehaviour>({FIELD(OnInvalidChar)});
    type.Needs<InputField>();
}

}
