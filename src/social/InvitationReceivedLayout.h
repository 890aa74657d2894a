#pragma once

#include "ui/Script.h"
#include "ui/Theme.h"

namespace carrom {

class InvitationReceived;

// A bar that slides in from an edge of the screen, as wide as its text. It is as low as the board's frame,
// so it hides no piece, and only its buttons take touches.
class NoticeBar : public Tween {
 public:
  enum class Edge { kUpper, kLower, kSide };

  Event<> gone;  // it has slid out

  // Set with the layout.
  Ref<Text> label;
  Ref<Picture> picture;  // or none
  float roomOnRight = 0;
  Ref<Object> column;  // what a bar at the side stands below or above, and isn't wider than; none: the edge

  void setPicture(Handle<Texture> texture);  // none: the one that it had at first
  void slideIn(const std::string& text, Edge edge);
  void slideOut();
  void hide();  // at once, and without an event
  bool shown() const { return object().activeSelf(); }

 protected:
  void onUpdate(float factor, bool atEnd) override;

 private:
  Edge edge_ = Edge::kUpper;
  float middle_ = 0;  // of the column, from the left
  float below_ = 0;   // the upper edge of its room, at the side
  std::optional<Handle<Texture>> usual_;
};

Handle<Texture> scorePicture(const std::string& text);  // of a tourney's bonus; none for another text

void buildNotifier(InvitationReceived& notifier);

}  // namespace carrom
