/*
 * Edits the value of the input that has the focus, a single reference kept in Widgets. type()
 * works on a copy and passes it to setValue(), so typed text meets the same limits as text set by
 * code. show() runs each frame too, since the caret blinks with time.
 */
#include "engine/widgets/TextInput.h"

#include <cmath>

#include "base/Text.h"
#include "engine/widgets/Widgets.h"

namespace engine {

Ref<TextInput> TextInput::withFocus() { return Widgets::get().focus_; }
bool TextInput::focused() const { return withFocus() == this; }
void TextInput::focus() {
  Widgets::get().focus_ = *this;
  focusedAt_ = realNow();
}
void TextInput::unfocus() {
  // Disabling one input must not take the focus from another.
  if (focused()) Widgets::get().focus_ = nullptr;
  show();
}

void TextInput::setValue(std::string value) {
  if (limit > 0) value = carrom::shorten(value, limit);
  if (digitsOnly) std::erase_if(value, [](char c) { return c < '0' || c > '9'; });
  if (value == value_) return;
  value_ = std::move(value);
  show();
  changed();
}

void TextInput::type(const std::string& typed) {
  std::string next = value_;
  bool ends = false;
  for (const char c : typed) {
    if (c == '\b') {
      while (!next.empty() && (next.back() & 0xC0) == 0x80) next.pop_back();  // the rest of a character
      // The loop above removed the UTF-8 continuation bytes; this takes the lead byte, so "é" goes
      // whole.
      if (!next.empty()) next.pop_back();
    } else if (c == '\n' || c == '\r') {
      ends = true;
      break;
    } else if (static_cast<unsigned char>(c) >= ' ') {
      next += c;
    }
  }
  focusedAt_ = realNow();
  setValue(std::move(next));
  if (!ends) return;
  // Comes before `submitted`, so a listener can give the focus back.
  unfocus();
  submitted();
}

void TextInput::show() {
  if (label) {
    label->text = value_;
    label->marked = false;
    label->caret = focused() && std::fmod(realNow() - focusedAt_, 1.0) < 0.5;
  }
  if (emptyLabel) emptyLabel->setEnabled(value_.empty() && !focused());
}

}  // namespace engine
