#pragma once

#include "screens/names.h"

namespace Lib::Engine
{
class Animator;
class InputField;
}

namespace App::Client::Meta::Views
{

// Lets only names into the field of its node: digits, Latin and Russian letters, "-", "_" and single blanks between
// them. The length is the field's matter.
class NicknameValidator final : public SceneBehaviour
{
public:
    Ref<Lib::Engine::Animator> OnInvalidChar; // may be none

    static void Describe(TypeBuilder<NicknameValidator>& type);

private:
    static constexpr char32_t ERROR_CHAR = 0;

    void OnCreated() override;

    char32_t ValidateInput(std::u32string_view text, int charIndex, char32_t addedChar);
    void ValueChanged(const std::string& text);
    void EndEdit(const std::string& text);
    void PlayInvalidAnimation();

    Ref<Lib::Engine::InputField> _input;
};

}
