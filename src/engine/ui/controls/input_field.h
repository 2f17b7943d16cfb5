#pragma once

#include "engine/input/input.h"
#include "engine/ui/controls/selectable.h"
#include "engine/ui/text/line_editor.h"

#include <optional>
#include <string>

namespace Lib::Engine
{

class TextLabel;

// One line to type in. Its label scrolls and draws caret and selection itself.
//
// Editing begins with a press and ends once: by Enter, by a press elsewhere, or by Escape, which restores the old text.
// While it lasts, no key reaches anybody else. Disabling the field ends it without an event.
class InputField final : public Selectable, public IDragHandler
{
public:
    using TextEvent = EventList<const std::string&>;

    // Setting it skips limit and validators, and raises OnValueChanged when it differs, also from inside that event.
    const std::string& Content() const { return _text; }
    void SetContent(std::string_view text);

    // in characters; 0 for none
    void SetCharacterLimit(int limit) { _limit = limit; }

    // Each typed or pasted character goes through all of them.
    void AddValidator(CharacterValidator validator) { _editor.Validators.push_back(std::move(validator)); }

    // shown while the field is empty
    Ref<Graphic> Placeholder() const { return _placeholder; }

    bool IsEditing() const { return _keyboard.has_value(); }

    TextEvent& OnSelected() { return _onSelected; }
    TextEvent& OnValueChanged() { return _onValueChanged; }
    TextEvent& OnEndEdit() { return _onEndEdit; }
    EventList<Key>& OnEndKey() { return _onEndKey; } // behind OnEndEdit, when Enter or Escape ended the editing
    TextEvent& OnDeselected() { return _onDeselected; }

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;

    static void Describe(TypeBuilder<InputField>& type);

private:
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

    void ReadKeys();
    void TakeKey(const InputEvent& event);
    void PutCaretUnder(const PointerEvent& event, bool selects);
    void EndEditing();
    void StopEditing();
    void Show();

    // Listeners get a copy: they may set another text.
    void Tell(const TextEvent& event) { event.Raise(std::string(_text)); }

    std::string _text;
    int _limit = 0;
    bool _isReadOnly = false;
    Ref<TextLabel> _label;
    Ref<Graphic> _placeholder;

    LineEditor _editor;
    std::optional<TextEntry> _keyboard;
    std::string _textBefore;
    std::int64_t _readFrame = -1;
    double _blinkStart = 0;

    TextEvent _onSelected;
    TextEvent _onValueChanged;
    TextEvent _onEndEdit;
    EventList<Key> _onEndKey;
    TextEvent _onDeselected;
};

}
